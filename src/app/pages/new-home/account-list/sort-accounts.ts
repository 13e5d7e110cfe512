import type { SelectOption } from '../../../components/basics/inputs/select-input/select-option';
import type { homeAccount } from '../../../models/home-account';

interface Order {
  label: string;
  key: (account: homeAccount) => string | number;
}

/**
 * Sort orders for lists of accounts. Figures are sorted from highest to lowest. Accounts without a figure
 * come last.
 */
const orders = {
  nombre: { label: 'Nombre PDV', key: ({ name }) => name.toLowerCase() },
  // Accounts without a date come last.
  fecha: { label: 'Fecha', key: ({ fecha }) => fecha || '9999' },
  volumen: {
    label: 'Volumen',
    key: ({ acumuladoAcVentaAnioActual }) => -(acumuladoAcVentaAnioActual ?? -Infinity),
  },
  tasaDeFuga: { label: 'Tasa de Fuga', key: ({ tasaDeFuga }) => -(tasaDeFuga ?? -Infinity) },
  cumplimientoPicos: {
    label: 'Cumplimiento de Picos',
    key: ({ cumplimientoPicos }) => -(cumplimientoPicos ?? -Infinity),
  },
} satisfies Record<string, Order>;

export type SortKey = keyof typeof orders;

/** Returns the given sort orders as options of a drop-down list. Without `keys`, returns all sort orders. */
export const sortOptions = (keys = Object.keys(orders) as SortKey[]): SelectOption<SortKey>[] =>
  keys.map((value) => ({ value, label: orders[value].label }));

/**
 * Returns a sorted copy of the accounts. Accounts with the same value keep their order. If no sort order is
 * given, returns the original list.
 */
export function sortAccounts(accounts: homeAccount[], by: SortKey | ''): homeAccount[] {
  if (!by) return accounts;
  const { key } = orders[by];
  return accounts
    .map((account) => ({ account, value: key(account) }))
    .sort((a, b) => (a.value < b.value ? -1 : Number(a.value > b.value)))
    .map(({ account }) => account);
}
