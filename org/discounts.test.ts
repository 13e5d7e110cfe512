import { expect, it } from 'vitest';
import { startOrg } from './testing';

const { org } = await startOrg();
const policies = 'Lum_obj_politicacomercial__c';

it('Policy lines: the org converts each discount to percent, to euros per litre and to euros per keg or box, however the line is saved', async () => {
  const product = { Lum_fld_producto__c: '01tP', Lum_fld_distribuidor__c: '001D' };
  await org.steer({
    records: {
      Account: [{ Id: '001S' }, { Id: '001D' }],
      Product2: [{ Id: '01tP' }],
      // One keg of the product has 50 litres and costs 120 euros.
      Lum_obj_matrizdescuento__c: [
        { ...product, Lum_fld_litros_unidad__c: 50, Lum_fld_tarifa__c: 120 },
      ],
    },
  });
  const change = (fields: Record<string, unknown>) =>
    org.steer({ changes: { [policies]: fields } });
  const readBonus = async () => {
    const [line] = await org.records(policies);
    return ['Porcentaje', 'EuroLitro', 'EuroUnidad'].map(
      (unit) => line[`Lum_fld_bonificacion${unit}__c`],
    );
  };
  const line = {
    Id: 'a1',
    ...{ Lum_fld_pdv__c: '001S', Lum_fld_productoKX__c: '01tP', Lum_fld_distribuidor__c: '001D' },
    ...{ Lum_fld_unidadesBonificacion__c: '2', Lum_fld_bonificacionPorcentaje__c: 5 },
  };
  await org.steer({ records: { [policies]: [line] } });
  expect(await readBonus()).toEqual([5, 0.12, 6]);

  await change({ Lum_fld_unidadesBonificacion__c: '3', Lum_fld_bonificacionEuroUnidad__c: 12 });
  expect(await readBonus()).toEqual([10, 0.24, 12]);

  const changedLine = {
    ...{ Id: 'a1', estado: '6', idProducto: '01tP', idDistribuidor: '001D' },
    ...{ unidadesBonificacion: '1', bonificacionEuroLitro: 0.06, bonificacionPorcentaje: 10 },
  };
  await org.send('POST', '/services/apexrest/postPoliticaComercial/001S', {
    body: { comentario: '', tipo: '0', politicasComerciales: [changedLine] },
  });
  expect(await readBonus()).toEqual([2.5, 0.06, 3]);

  await change({ Lum_fld_bonificacionEuroLitro__c: 0 });
  expect(await readBonus()).toEqual([0, 0, 0]);

  // The following distributor has no price for the product in the discount matrix.
  await change({ Lum_fld_distribuidor__c: '001S', Lum_fld_bonificacionEuroLitro__c: 0.1 });
  expect(await readBonus()).toEqual([null, 0.1, null]);
});
