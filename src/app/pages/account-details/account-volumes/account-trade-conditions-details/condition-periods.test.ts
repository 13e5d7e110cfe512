import { TradeCondition } from '../../../../models/trade-condition';
import { validEndDate, isTradeConditionValid } from './condition-periods';

const product = {
  Tipo_de_Envase__c: 'Barril',
  Marca__c: 'Lumbre',
  Material_Descripcion__c: '50 L',
};
const ownCondition = { Id: 'held', Tipo__c: 'Propia', ...product };
const competitorCondition = { Id: 'held', Tipo__c: 'Competencia', Marca_Texto__c: 'Ribera' };
const period = (Fecha_inicio__c: string | null, Fecha_fin__c: string | null) => ({
  Fecha_inicio__c,
  Fecha_fin__c,
});
const may = period('2026-05-01', '2026-05-31');

it.each<[string, boolean, held: object, edited: object]>([
  ['begins on the last day of another', false, ownCondition, period('2026-05-31', '2026-06-30')],
  ['begins the day after another ends', true, ownCondition, period('2026-06-01', '2026-06-30')],
  ['ends on the first day of another', false, ownCondition, period('2026-04-01', '2026-05-01')],
  ['ends the day before another begins', true, ownCondition, period('2026-04-01', '2026-04-30')],
  ['is within the period of another', false, ownCondition, period('2026-05-10', '2026-05-20')],
  ['covers the whole period of another', false, ownCondition, period('2026-01-01', '2026-12-31')],
  ['overlaps only with its own stored version', true, ownCondition, { Id: 'held' }],
  ['is for another pack', true, ownCondition, { Tipo_de_Envase__c: 'Barril;Latas' }],
  ['is for another brand', true, ownCondition, { Marca__c: 'Vedra' }],
  ['is for another pack format', true, ownCondition, { Material_Descripcion__c: '30 L' }],
  ['overlaps with one without an end date', true, { ...ownCondition, Fecha_fin__c: null }, {}],
  ['overlaps with one without a start date', false, { ...ownCondition, Fecha_inicio__c: '' }, {}],
  ['is for the same brand of a competitor', false, competitorCondition, {}],
  [
    'is for another brand of a competitor',
    true,
    competitorCondition,
    { Marca_Texto__c: 'Montaraz' },
  ],
  [
    'is for another pack of the same competitor brand',
    true,
    competitorCondition,
    { Tipo_de_Envase_Texto__c: 'Lata' },
  ],
])(
  "Trade conditions for the same product can't overlap. One that %s can be saved: %s",
  (_, isValid, stored, edited) => {
    const other = new TradeCondition({ ...may, ...stored });
    const condition = new TradeCondition({ ...may, ...stored, Id: 'new', ...edited });
    expect(isTradeConditionValid(condition, [other])).toBe(isValid);
  },
);

it.each([
  ['2026-05-01', '2026-05-01', '2026-05-01'],
  ['2026-05-02', '2026-05-01', ''],
  ['2026-05-02', null, ''],
])(
  'Trade condition: if the start date changes to %s, the end date %s becomes "%s"',
  (start, end, expected) => {
    expect(validEndDate(start, end)).toBe(expected);
  },
);
