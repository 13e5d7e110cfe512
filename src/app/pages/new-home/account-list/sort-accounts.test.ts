import type { homeAccount } from '../../../models/home-account';
import { sortAccounts, type SortKey } from './sort-accounts';

const row = (name: string, fecha: string, tasaDeFuga: number | null, volume: number | null) =>
  ({ name, fecha, tasaDeFuga, acumuladoAcVentaAnioActual: volume }) as homeAccount;

const rows = [
  row('Zoco', '', 9, 0),
  row('bar Sol', '2025-03-02', 12.5, 20),
  row('Ánfora', '2025-03-01', 1000.5, 20),
  row('Aurora', '2025-03-02', 12.7, 1000),
  row('Nuevo', '', null, null),
];

it.each<[SortKey | '', string[]]>([
  ['nombre', ['Aurora', 'bar Sol', 'Nuevo', 'Zoco', 'Ánfora']],
  ['fecha', ['Ánfora', 'bar Sol', 'Aurora', 'Zoco', 'Nuevo']],
  ['tasaDeFuga', ['Ánfora', 'Aurora', 'bar Sol', 'Zoco', 'Nuevo']],
  ['volumen', ['Aurora', 'bar Sol', 'Ánfora', 'Zoco', 'Nuevo']],
  ['', ['Zoco', 'bar Sol', 'Ánfora', 'Aurora', 'Nuevo']],
])(
  'Home page: sorts the accounts correctly by "%s", without changing the original list',
  (key, names) => {
    expect(sortAccounts(rows, key).map(({ name }) => name)).toEqual(names);
    expect(rows[0].name).toBe('Zoco');
  },
);
