import { expect, it } from 'vitest';
import { startOrg } from './testing';

const { org } = await startOrg();

it('Free products: the org settles all rows of a request, or none if one of them is invalid', async () => {
  const row = { Lum_fld_distribuidor__c: '001D', Lum_fld_unidadesPropuestas__c: 5 };
  await org.steer({
    records: {
      KX_obj_relGes__c: [{ KX_fld_gestor__c: '005A', KX_fld_distribuidor__c: '001D' }],
      Lum_obj_unidadesRegaladasRappel__c: ['a53A', 'a53B'].map((Id) => ({ Id, ...row })),
    },
  });
  const readOpenIds = async () => {
    const { body } = await org.send('GET', '/services/apexrest/getUnidadesRegaladas/001D');
    return (body as { unidadesRegaladas: { id: string }[] }).unidadesRegaladas.map(({ id }) => id);
  };
  const settle = async (units: Record<string, number>) => {
    const unidadesRegaladas = Object.entries(units).map(([id, unidadesRegaloModif]) => ({
      id,
      unidadesRegaloModif,
    }));
    const route = '/services/apexrest/postEnviarUnidadesRegaladas/';
    const { body } = await org.send('POST', route, { body: { unidadesRegaladas } });
    return (body as { codigoRespuesta: string }).codigoRespuesta;
  };
  for (const [id, units] of [
    ['a53B', 6],
    ['a53B', -1],
    ['a53X', 1],
  ] as const)
    expect(await settle({ a53A: 2, [id]: units })).toBe('500');
  expect(await readOpenIds()).toEqual(['a53A', 'a53B']);
  expect(await settle({ a53A: 0 })).toBe('200');
  expect(await readOpenIds()).toEqual(['a53B']);
  expect(await settle({ a53A: 0 })).toBe('500');
});
