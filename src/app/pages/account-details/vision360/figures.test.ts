/*
 * Tests the formatting of the account figures as plain function calls, without rendering a
 * component. A partial response goes in, and the tests read single texts from the result. They pin
 * down the difference between a figure that is zero and one that is unknown, which gives an empty
 * text.
 */
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { withUnit, formatFigures, type Figures } from './figures';

const format = (response: Figures) => formatFigures(response, new DateUtilsService());

// Thousands get a point and decimals a comma. Fractions are rounded to two places, so '2345.678'
// becomes "2.345,68", while whole numbers get no decimals. Text that is not a number counts as 0,
// but a missing value stays empty.
it.each<[string, Figures['acumuladoMesTotal']]>([
  ['1.234,50', 1234.5],
  ['2.345,68', '2345.678'],
  ['2.000', 2000],
  ['-1.234,57', '-1234.567'],
  ['0', 'barril'],
  ['', undefined],
  ['', null],
])('Account overview shows "%s" for %j litres', (text, litres) => {
  expect(format({ acumuladoMesTotal: litres }).volumes[0].litres).toBe(text);
});

// The change is current minus previous, also when the numbers arrive as text: 80 - 82.5 gives
// "-2,50". A previous value of null must not count as 0, which would show a change of 80.
it.each<[string, string, Figures]>([
  ['80', '-2,50', { numeroPorcentaje: 80, numeroPorcentajeAnterior: 82.5 }],
  ['80', '0', { numeroPorcentaje: '80', numeroPorcentajeAnterior: 80 }],
  ['100', '5', { numeroPorcentaje: '100', numeroPorcentajeAnterior: '95' }],
  ['80', '', { numeroPorcentaje: 80, numeroPorcentajeAnterior: null }],
])(
  'Account overview shows that a point of sale sells %s percent of its assortment, and the change of this percentage as "%s"',
  (percent, difference, response) => {
    expect(format(response).assortment).toEqual({ percent, difference });
  },
);

// Each figure has a different value, so two swapped fields would make the test fail. Month 3
// becomes index 2 for the month name, hence MARZO.
it('Account overview shows each figure of the response in the correct box', () => {
  const { volumes, brands, visibility } = format({
    mes: 3,
    anio: 2024,
    anioAnterior: 2023,
    diferenciaAcumuladoMes: 1,
    acumuladoMesBarril: 2,
    diferenciaBHAnioActualYAnterior: 3,
    acumuladoAnioAnteriorOtrasBotellas: 4,
    porcentajeActivadas: 5,
    marcasMesActual: 6,
    diferenciaMarcasAnioActualYAnterior: '-7',
  });
  expect(volumes.map(({ title }) => title)).toEqual([
    'MES CERRADO (MARZO)',
    'ACUM AÑO (2024)',
    'ACUM AA. (2023)',
  ]);
  expect(volumes[0].difference).toBe('1');
  expect(volumes[0].formats[0]).toEqual({ name: 'BA', litres: '2', difference: '' });
  expect(volumes[1].formats[1]).toEqual({ name: 'BH', litres: '', difference: '3' });
  expect(volumes[2].formats[2]).toEqual({ name: 'NR', litres: '4', difference: '' });
  expect(visibility).toBe('5');
  expect(brands).toEqual([
    { period: 'MES', count: '6', difference: '' },
    { period: 'AÑO', count: '', difference: '-7' },
  ]);
});

it('Account overview shows no numbers if the response is empty', () => {
  const { volumes, ...others } = format({});
  expect(volumes.map(({ title }) => title)).toEqual(['MES CERRADO', 'ACUM AÑO', 'ACUM AA.']);
  // Searching the whole result as text for digits also catches a 0 shown in place of an unknown
  // figure.
  expect(JSON.stringify([volumes, others])).not.toMatch(/\d/);
  expect([withUnit('', '%'), withUnit('0', '%')]).toEqual(['–', '0%']);
});
