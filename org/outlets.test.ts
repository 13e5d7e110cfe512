import { expect, it } from 'vitest';
import { startOrg } from './testing';

const { org } = await startOrg();
const outlet = {
  Id: '001S',
  KX_fld_id__c: '500041',
  RecordType: { DeveloperName: 'KX_rt_pdv' },
};

it('Campaigns: a point of sale gets the active campaigns for its own front, such as "KM", and those for every front', async () => {
  const campaign = (Name: string, Velmo_fld_Frente__c = '', Velmo_fld_Activo__c = true) => ({
    Name,
    RecordType: { DeveloperName: 'Campa_aPadre' },
    Velmo_fld_Frente__c,
    Velmo_fld_Activo__c,
  });
  await org.steer({
    records: {
      Velmo_obj_Campanias__c: [
        campaign('Terrazas'),
        campaign('Barril', 'KM'),
        campaign('Barrio', 'CB'),
        campaign('Feria', '', false),
        { ...campaign('Terrazas'), RecordType: { DeveloperName: 'Campa_aHijo' } },
      ],
    },
  });
  const fetchCampaigns = async (pdvId: string) => {
    const body = { userId: '005A', pdvId };
    const answer = await org.send('POST', '/services/apexrest/getCampanias', { body });
    return (answer.body as { campanias: Record<string, string>[] }).campanias;
  };
  expect((await fetchCampaigns('001S')).map(({ campaniaName }) => campaniaName)).toEqual([
    'Terrazas',
    'Barril',
  ]);
  const [{ campaniaId, ...texts }, ...others] = await fetchCampaigns('001L');
  expect(campaniaId).toMatch(/^a12/);
  expect(Object.values(texts).sort()).toEqual([...Array<string>(9).fill(''), 'Terrazas']);
  expect(others).toEqual([]);
});

it("Account overview: a request can have the account's ID in the path or in the query string", async () => {
  await org.steer({ records: { Account: [outlet, { Id: '001D', KX_fld_id__c: '400001' }] } });
  const fetchOverview = async (account: string) => {
    const { body } = await org.send('GET', `/services/apexrest/vision360${account}`);
    return JSON.parse(body as string) as object;
  };
  expect(await fetchOverview('?001S')).toMatchObject({
    respuesta: { codigoRespuesta: '200' },
    acumuladoAnioTotal: expect.any(Number) as number,
  });
  expect(await fetchOverview('/001S')).toEqual(await fetchOverview('?001S'));
  expect(await fetchOverview('?001D')).toMatchObject({
    respuesta: { codigoRespuesta: '200' },
    numeroPorcentaje: 0,
    numeroPorcentajeAnterior: 0,
  });
  expect(await fetchOverview('?001X')).toEqual({
    respuesta: { codigoRespuesta: '404', mensajeRespuesta: 'No hay datos para la cuenta' },
  });
});

it('Visibility elements, such as awnings: a save can only change whether a point of sale has them', async () => {
  await org.steer({ records: { Account: [outlet] } });
  const fetchElements = async () => {
    const { body } = await org.send('GET', '/services/apexrest/getVisibilidad/001S');
    const { mapaVisibilidad } = body as { mapaVisibilidad: Record<string, object[]> };
    return ['EXPERIENCIA', 'CALIDAD', 'VISIBILIDAD'].flatMap((group) => mapaVisibilidad[group]);
  };
  const save = async (listVisibilidad: object[], cumplimiento: string) => {
    const body = { listVisibilidad, cumplimiento };
    const answer = await org.send('POST', '/services/apexrest/postVisibilidad/001S', { body });
    return (answer.body as { codigoRespuesta: string }).codigoRespuesta;
  };
  const storedElements = await fetchElements();
  const activeElements = storedElements.map((element) => ({
    ...element,
    Velmo_fld_activado__c: true,
  }));
  const fullCompliance = `${activeElements.length}/${activeElements.length}`;
  for (const [list, cumplimiento] of [
    [activeElements, `0/${activeElements.length}`],
    [activeElements.slice(1), `${activeElements.length - 1}/${activeElements.length - 1}`],
    [activeElements.toReversed(), fullCompliance],
    [activeElements.map((element) => ({ ...element, Name: 'Otro' })), fullCompliance],
  ] as const)
    expect(await save(list, cumplimiento)).toBe('404');
  expect(await fetchElements()).toEqual(storedElements);
  expect(await save(activeElements, fullCompliance)).toBe('200');
  expect(await fetchElements()).toEqual(activeElements);
});
