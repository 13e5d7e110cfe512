/*
 * Checks the functions that filter, count, price and identify free products, without a page or a
 * service. Most tests are tables in which each line holds the input and the expected result. The
 * filter cases share one small list, whose one-letter names make both the selection and the order
 * of the result readable.
 */
import { noFiltros } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import {
  alcanceDe,
  conClaves,
  filtrarUnidades,
  importeDe,
  type UnidadesRegaladas,
} from './unidades';

const row = (name: string, codigoPdv: string, envaseProducto: string, mesLiquidacion: string) => ({
  name,
  codigoPdv,
  envaseProducto,
  mesLiquidacion,
});
/**
 * The codes "1" and "10" reveal a comparison that only looks at the start of the code.
 */
const rows = [
  row('a', '1', 'Barril', '03'),
  row('b', '10', 'Latas', '01'),
  row('c', '1', 'Latas', '12'),
  row('d', '1', 'Barril', '01'),
  row('e', '10', 'Barril', '03'),
];

// With the months "03" and "01" the result is "bdae": January comes first with b and d, then March
// with a and e. Within a month, the order of the list remains.
it.each([
  [{}, 'abcde'],
  [{ pdv: '1' }, 'acd'],
  [{ envase: 'Latas' }, 'bc'],
  [{ meses: ['03', '01'] }, 'bdae'],
  [{ meses: ['12', '03'], pdv: '1', envase: 'Barril' }, 'a'],
  [{ meses: ['02'] }, ''],
])('Free products: the filter %o matches the rows "%s"', (filtros, names) => {
  const matchingRows = filtrarUnidades(rows, { ...noFiltros, ...filtros });
  expect(matchingRows.map(({ name }) => name).join('')).toBe(names);
});

it.each([
  [21, 21, 'Se liquidarán 21 líneas'],
  [21, 3, 'Se liquidarán 21 líneas: 3 a la vista y 18 ocultas por el filtro'],
  [2, 1, 'Se liquidarán 2 líneas: 1 a la vista y 1 oculta por el filtro'],
  [1, 1, 'Se liquidará 1 línea'],
])(
  'Free products: if the list has %d rows and %d of them match the filter, the page says "%s"',
  (total, visibleCount, text) => {
    expect(alcanceDe(total, visibleCount)).toBe(text);
  },
);

// A third of 57.02 is 19.0066…, which is rounded to 19.01. With 0 proposed units there is no
// division, so the price comes back unchanged, as does `null`.
it.each([
  [432, 6, 6, 432],
  [432, 5, 6, 360],
  [57.02, 1, 3, 19.01],
  [432, 0, 0, 432],
  [null, 5, 6, null],
])(
  'Free products: if all proposed units cost %s €, %i of %i units cost %s €',
  (tarifaxUnidad, unidadesRegaloModif, unidadesRegaloOriginal, importe) => {
    expect(importeDe({ tarifaxUnidad, unidadesRegaloModif, unidadesRegaloOriginal })).toBe(importe);
  },
);

it('Free products: a record that the org lists twice is shown once, but different products with the same ID, and equal products without an ID, all stay', () => {
  const [beer, lager] = ['1', '2'].map((codigoProducto) => ({ codigoProducto }));
  const records = [{ id: 'a', ...beer }, { id: 'a', ...lager }, beer, beer] as UnidadesRegaladas[];
  // The first record goes in twice and must come out once. The two equal beers without an ID must
  // both stay, and `toMatchObject` also compares the length of the lists.
  expect(conClaves([records[0], ...records])).toMatchObject(records);
});
