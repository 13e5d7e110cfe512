import { Descuento } from '../../../models/discount';
import { PoliticaComercialSF } from '../../../models/policy';
import { discountsIn, linesToSend, nameOf, proposalOf } from './excepcion';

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
])(
  'Exception to the commercial policy: formats its discounts in euros per litre (1), percent (2) or euros per keg or case (3): %s, %o',
  (unit, expected) => expect(discountsIn(discount, unit)).toEqual(expected),
);

it('Exception to the commercial policy: Velmo proposes a policy line with the same discount, in euros per keg or case, which starts in January of its year', () => {
  const { Id, estado, mesInicioBonificacion, ...line } = proposalOf(discount, keg);
  expect([Id, estado, mesInicioBonificacion]).toEqual([null, '6', '1']);
  expect(line).toMatchObject({
    ...{ bonificacion: 1234.5, bonificacionEuroUnidad: 1234.5, unidadesBonificacion: '3' },
    ...{ idDistribuidor: 'north', nombreDistribuidor: 'Norte' },
    ...{ idProducto: 'keg', codigoProducto: '70001', envaseProducto: 'Barril' },
    ...{ dtoMaxSegmentoEuroLitro: '0.34', dtoMaxSegmentoPorcentaje: '15.5' },
    dtoMaxSegmentoEuroUnidad: '1234.5',
  });
});

const orgLine = Object.assign(new PoliticaComercialSF(), {
  ...{ Id: 'x', estado: '1', idProducto: 'keg', idDistribuidor: 'north' },
  ...{ bonificacion: 5, unidadesBonificacion: '2', bonificacionPorcentaje: 5 },
  ...{ rappel: 2, unidadesRappel: '2', rappelPorcentaje: 2, periodoRappel: '3' },
  ...{ volumenEstimado: 900, mesInicioBonificacion: '6' },
});
const bonus = {
  ...{ bonificacion: 1234.5, unidadesBonificacion: '3' },
  ...{ bonificacionEuroUnidad: 1234.5, bonificacionPorcentaje: 0 },
};

it.each<[string, Partial<PoliticaComercialSF> | undefined, object]>([
  ['the discount of the exception and its unit', undefined, bonus],
  [
    'the discount and the rebate ("rappel") that the user has edited',
    {
      ...{ bonificacion: 0.35, unidadesBonificacion: '1' },
      ...{ rappel: 2.5, unidadesRappel: '1' },
    },
    {
      ...{ bonificacion: 0.35, unidadesBonificacion: '1' },
      ...{ bonificacionEuroLitro: 0.35, bonificacionPorcentaje: 0 },
      ...{ rappel: 2.5, unidadesRappel: '1', rappelEuroLitro: 2.5, rappelPorcentaje: 0 },
    },
  ],
  [
    'all other fields that the user has set',
    { mesInicioBonificacion: '3', volumenEstimado: 700, condicionado: true },
    { ...bonus, mesInicioBonificacion: '3', volumenEstimado: 700, condicionado: true },
  ],
])(
  'Exception to the commercial policy: if the point of sale already has a policy line, the line gets %s',
  (_, changes, expected) => {
    const lines = linesToSend(exception(changes), [orgLine], '3');
    expect(lines).toEqual([{ ...orgLine, ...expected, estado: '3' }]);
    // If the org already has the line with these changes, pending approval or approved, nothing is sent.
    for (const estado of ['3', '1'])
      expect(linesToSend(exception(changes), [{ ...lines[0], estado }], '3')).toEqual([]);
  },
);

it('Exception to the commercial policy: does not change the policy lines of other distributors or of other products with the same code', () => {
  const others = [
    { ...orgLine, idDistribuidor: 'south' },
    { ...orgLine, idProducto: 'bottle', codigoProducto: '70001' },
    { ...orgLine, estado: '7' },
  ];
  expect(linesToSend(exception(), others, '6')).toEqual([
    expect.objectContaining({ Id: null, idDistribuidor: 'north', ...bonus }),
  ]);
});

it.each([
  [exception(), '500001 Bar Madroño (Barril 30 L)'],
  [{ ...exception(), line: undefined }, '500001 Bar Madroño (70001)'],
  [
    { discount: new Descuento({ Lum_fld_Pdv__r: { KX_fld_id__c: null, Name: 'Bar Madroño' } }) },
    'Bar Madroño',
  ],
  [{ discount: new Descuento() }, ''],
])(
  'Exception to the commercial policy: messages name its point of sale and, if known, its product: $1',
  (details, name) => expect(nameOf(details)).toBe(name),
);
