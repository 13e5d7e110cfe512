import type { homeAccount } from '../../../models/home-account';
import { sortAccounts, type SortKey } from './sort-accounts';

const row = (name: string, fecha: string, tasaDeFuga: string, volume: number) =>
  ({ name, fecha, tasaDeFuga, acumuladoAcVentaAnioActual: volume }) as homeAccount;

const rows = [
  row('Zoco', '', '9', 0),
  row('bar Sol', '2025-03-02', '12,5', 20),
  row('Ánfora', '2025-03-01', '1.000,5', 20),
  row('Aurora', '2025-03-02', '12,7', 1000),
];

it.each<[SortKey | '', string[]]>([
  ['nombre', ['Aurora', 'bar Sol', 'Zoco', 'Ánfora']],
  ['fecha', ['Ánfora', 'bar Sol', 'Aurora', 'Zoco']],
  ['tasaDeFuga', ['Ánfora', 'Aurora', 'bar Sol', 'Zoco']],
  ['volumen', ['Aurora', 'bar Sol', 'Ánfora', 'Zoco']],
  ['', ['Zoco', 'bar Sol', 'Ánfora', 'Aurora']],
])('sorts a copy by "%s"', (key, names) => {
  expect(sortAccounts(rows, key).map(({ name }) => name)).toEqual(names);
  expect(rows[0].name).toBe('Zoco');
});
