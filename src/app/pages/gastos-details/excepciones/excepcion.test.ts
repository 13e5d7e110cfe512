import { Descuento } from '../../../models/discount';
import type { PoliticaComercialSF } from '../../../models/policy';
import { changesOf, discountsIn, nameOf, proposalOf } from './excepcion';

const discount = new Descuento({
  Lum_fld_Pdv__r: { KX_fld_id__c: '500001', Name: 'Bar Madroño' },
  Lum_fld_Distribuidor__r: { Id: 'north', Name: 'Norte' },
  Lum_fld_ProductoId__c: '70001',
  ...{ Lum_fld_Discount__c: 0.155, Lum_fld_MaxDiscount__c: 0.07 },
  ...{ Lum_fld_DiscountLit__c: 0.34, Lum_fld_MaxDiscountLit__c: 0.2405 },
  ...{ Lum_fld_DiscountUni__c: 1234.5, Lum_fld_MaxDiscountUni__c: 7 },
});
const keg = {
  Id: 'keg',
  Name: 'Barril 30 L',
  KX_fld_jmEnvase__c: 'Barril',
  KX_fld_materialCodNum__c: '70001',
};
const exception = (changes?: Partial<PoliticaComercialSF>) => ({
  discount,
  medal: 'O',
  line: { ...proposalOf(discount, keg), ...changes },
  isEdited: !!changes,
});

it.each([
  ['1', ['0,34', '0,241']],
  ['2', ['15,5', '7']],
  ['3', ['1.234,5', '7']],
])('in unit %s the discounts read %o', (unit, expected) =>
  expect(discountsIn(discount, unit)).toEqual(expected),
);

it('a discount proposes a new line in euros per unit from January on', () => {
  const { Id, estado, mesInicioBonificacion, ...line } = proposalOf(discount, keg);
  expect([Id, estado, mesInicioBonificacion]).toEqual([null, '6', '1']);
  expect(line).toMatchObject({
    ...{ bonificacion: 1234.5, bonificacionEuroUnidad: 1234.5, unidadesBonificacion: '3' },
    ...{ idDistribuidor: 'north', nombreDistribuidor: 'Norte' },
    ...{ idProducto: 'keg', codigoProducto: '70001', envaseProducto: 'Barril' },
    ...{ dtoMaxSegmentoEuroLitro: '0.34', dtoMaxSegmentoPorcentaje: '0.155' },
    dtoMaxSegmentoEuroUnidad: '1234.5',
  });
});

const bonus = { Lum_fld_bonificacion__c: 1234.5, Lum_fld_unidadesBonificacion__c: '3' };
const noRappel = {
  Lum_fld_rappel__c: 0,
  Lum_fld_unidadesRappel__c: '',
  Lum_fld_periodoRappel__c: '',
  Lum_fld_mesInicioRappel__c: '',
};

it.each<[string, Partial<PoliticaComercialSF> | undefined, object]>([
  ['its bonus with the unit', undefined, bonus],
  [
    'an edited offer with its rappel',
    { bonificacion: 0.35, unidadesBonificacion: '1', rappel: 2.5, unidadesRappel: '2' },
    {
      ...noRappel,
      ...{ Lum_fld_bonificacion__c: 0.35, Lum_fld_unidadesBonificacion__c: '1' },
      ...{ Lum_fld_rappel__c: 2.5, Lum_fld_unidadesRappel__c: '2' },
    },
  ],
  [
    'another month',
    { mesInicioBonificacion: '3' },
    { ...bonus, ...noRappel, Lum_fld_mesInicioBonificacion__c: '3' },
  ],
])('a line that exists takes %s', (_, changes, expected) =>
  expect(changesOf(exception(changes), '3')).toEqual({ Lum_fld_estado__c: '3', ...expected }),
);

it.each([
  [exception(), '500001 Bar Madroño (Barril 30 L)'],
  [{ ...exception(), line: undefined }, '500001 Bar Madroño (70001)'],
  [{ discount: new Descuento(), medal: '', isEdited: false }, ' '],
])('%# is told as "%s"', (one, name) => expect(nameOf(one)).toBe(name));
