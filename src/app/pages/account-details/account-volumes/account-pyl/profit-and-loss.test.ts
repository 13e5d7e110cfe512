import type { ElementPYL } from '../../../../models/policy';
import { closingMonth, profitAndLoss } from './profit-and-loss';

type Amounts = Partial<Pick<ElementPYL, 'mesCerrado' | 'mesAA' | 'tam' | 'ytd' | 'ytdAA'>>;

const element = (Concepto: string, amounts: Amounts, Origen = '10') =>
  ({ Concepto, Origen, ...amounts }) as ElementPYL;
const month = (Concepto: string, mesCerrado: number | string | null, mesAA = 0, Origen?: string) =>
  element(Concepto, { mesCerrado, mesAA }, Origen);

/** Returns the figures of the profit and loss table as texts, by the name of their line. */
function figuresByLine(
  elements: ElementPYL[],
  view: 'month' | 'year' = 'month',
  selectedOrigins: string[] = [],
) {
  const origins = ['10', '20'].map((id) => ({ id, selected: selectedOrigins.includes(id) }));
  return Object.fromEntries(
    profitAndLoss(elements, origins, view).map(({ name, figures }) => [
      name,
      figures.map(({ text, sign, unit }) => `${text}${sign} ${unit}`).join(' | '),
    ]),
  );
}
const names = (elements: ElementPYL[]) => Object.keys(figuresByLine(elements));

const allCosts = [
  ...['Amortización equipos de frío', 'Eventos BTL', 'Otros', 'Mantenimiento ST', 'Inversión BTL'],
  ...['Morosidad AAEE', 'Costes de transporte', 'Costes variables', 'FOB', 'Apoyo comercial'],
  ...['Rappel distribuidor', 'Pronto pago', 'Margen del distribuidor', 'IFRS (Trade)'],
  ...['Gasto excepcional', 'Regalos', 'AAEE', 'Promoción', 'Rappel', 'Bonificación'],
].map((name) => month(name, 1));
const sales = [month('Venta Bruta', 100), month('Volumen', 1)];

it('Profit and loss: lists the sales first, and a result after each group of costs', () => {
  const table = figuresByLine([...allCosts, ...sales]);
  expect(Object.entries(table).map(([name, line]) => [name, line.split(' | ')[0]])).toEqual([
    ['Volumen', '100 L'],
    ['Venta Bruta', '100 €'],
    ['DCTOS Operación', '7 €'],
    ...['Bonificación', 'Rappel', 'Promoción', 'AAEE'].map((name) => [name, '1 €']),
    ...['Regalos', 'Gasto excepcional', 'IFRS (Trade)'].map((name) => [name, '1 €']),
    ['VN DEL PDV', '93 €'],
    ...['Margen del distribuidor', 'Pronto pago', 'Rappel distribuidor'].map((name) => [
      name,
      '1 €',
    ]),
    ...['Apoyo comercial', 'FOB'].map((name) => [name, '1 €']),
    ['VN OPERACIÓN', '88 €'],
    ...['Costes variables', 'Costes de transporte'].map((name) => [name, '1 €']),
    ['CB DEL PDV', '86 €'],
    // Several types of costs have "BTL" in their name. Only the first of them is listed, but the result below
    // includes them all.
    ...['Eventos BTL', 'Morosidad AAEE', 'Mantenimiento ST'].map((name) => [name, '1 €']),
    ['Amortización equipos de frío', '1 €'],
    ['CN DEL PDV', '81 €'],
  ]);
});

it('Profit and loss: compares the closed month and the year to date with the previous year, in total and per hectolitre', () => {
  const elements = [
    element('Volumen', { mesCerrado: 12.3456, mesAA: 10, tam: '150', ytd: 50, ytdAA: 40 }),
    element('Venta Bruta', {
      mesCerrado: 1234.56,
      mesAA: 2000,
      tam: 30000,
      ytd: 5000,
      ytdAA: 8000,
    }),
    element('IFRS (Trade)', { mesCerrado: '0.456', mesAA: 1000, tam: null, ytd: 1000 }),
  ];
  expect(figuresByLine(elements)).toEqual({
    Volumen: '1.234,56 L | 1.000 L | 23,46% L | 15.000 L',
    'Venta Bruta':
      '1.234,56 € | 100 €/HL | 2.000 € | 200 €/HL | -38,27% € | -50% €/HL | 30.000 € | 200 €/HL',
    'DCTOS Operación':
      '0,46 € | 0,04 €/HL | 1.000 € | 100 €/HL | -99,95% € | -99,96% €/HL | 0 € | 0 €/HL',
    'IFRS (Trade)':
      '0,46 € | 0,04 €/HL | 1.000 € | 100 €/HL | -99,95% € | -99,96% €/HL | 0 € | 0 €/HL',
    'VN DEL PDV':
      '1.234,1 € | 99,96 €/HL | 1.000 € | 100 €/HL | 23,41% € | -0,04% €/HL | 30.000 € | 200 €/HL',
  });
  expect(figuresByLine(elements, 'year')).toMatchObject({
    Volumen: '5.000 L | 4.000 L | 25% L | 15.000 L',
    'VN DEL PDV':
      '4.000 € | 80 €/HL | 8.000 € | 200 €/HL | -50% € | -60% €/HL | 30.000 € | 200 €/HL',
  });
});

it.each([
  ['fall to zero', 0, 50, '-100% €', '0% €'],
  ['rise from zero', 50, 0, '0% €', '0% €'],
  ['become negative', -25, 50, '-150% €', '-150% €'],
])(
  'Profit and loss: calculates the percentage change of sales and results that %s',
  (_, current, previous, salesChange, resultChange) => {
    const table = figuresByLine([month('Venta Bruta', current, previous), month('FOB', 0)]);
    const changes = [table['Venta Bruta'], table['VN OPERACIÓN']].map(
      (line) => line.split(' | ')[4],
    );
    expect(changes).toEqual([salesChange, resultChange]);
  },
);

it('Profit and loss: treats a sum as zero if it differs from zero only because of rounding', () => {
  const table = figuresByLine([
    month('Venta Bruta', 50, 0.3),
    month('Bonificación', 0, 0.1),
    month('IFRS (Trade)', 0, 0.2),
  ]);
  expect(table['VN DEL PDV']).toContain('| 0% € |');
});

it('Profit and loss: shows only figures of the selected origins, but also lists types of costs for which these origins have no figures', () => {
  const elements = [
    month('Volumen', 1),
    month('Volumen', 3, 0, '20'),
    month('Venta Bruta', 100),
    month('Venta Bruta', 900, 0, '20'),
    month('FOB', 10, 0, '20'),
  ];
  const result = (...selectedOrigins: string[]) =>
    figuresByLine(elements, 'month', selectedOrigins)['VN OPERACIÓN'];
  expect(result()).toMatch(/^990 € \| 247,5 /);
  expect(result('20')).toMatch(/^890 € \| 296,67 /);
  expect(result('10', '20')).toBe(result());
  expect(figuresByLine(elements, 'month', ['10'])).toMatchObject({
    FOB: expect.stringMatching(/^0 €/) as string,
    'VN OPERACIÓN': expect.stringMatching(/^100 € \| 100 /) as string,
  });
});

it('Profit and loss: shows the result of a group of costs only if the last cost of the group is listed', () => {
  expect(names([])).toEqual([]);
  expect(names([month('Rappel', 5), month('FOB', 1)])).toEqual(['Rappel', 'FOB', 'VN OPERACIÓN']);
  expect(figuresByLine([month('Rappel', 5), month('FOB', 1)])['VN OPERACIÓN']).toMatch(
    /^-6 € \| 0 /,
  );
  // Figures that belong to no type of costs are ignored.
  expect(names([{ Concepto: null } as unknown as ElementPYL])).toEqual([]);
});

it('Profit and loss: reads the name of the closed month from the first row of the response whose field "dimension" is 1', () => {
  const row = (dimension: string, mesCierre: string) => ({ dimension, mesCierre }) as ElementPYL;
  expect(closingMonth([row('2', 'Mayo'), row('1', 'Abril'), row('1', 'Junio')])).toBe('Abril');
  expect(closingMonth([row('2', 'Mayo')])).toBe('No disponible');
});
