import type { homeAccount } from '../../models/home-account';

type Key = (account: homeAccount) => string | number;

const numberOf = (spanish: string) => Number(spanish.replaceAll('.', '').replace(',', '.'));

/** What the user can sort by. Figures go from the highest down. */
const keys: Record<string, Key> = {
  nombre: ({ name }) => name.toLowerCase(),
  // Accounts without a day come last.
  fecha: ({ fecha }) => fecha || '9999',
  tasaDeFuga: ({ tasaDeFuga }) => -numberOf(tasaDeFuga),
  cumplimientoPicos: ({ cumplimientoPicos }) => -cumplimientoPicos,
  volumen: ({ acumuladoAcVentaAnioActual }) => -acumuladoAcVentaAnioActual,
};

/** A sorted copy, in which equal accounts keep their order; without a key the list itself. */
export function sortAccounts(accounts: homeAccount[], by: string): homeAccount[] {
  const key = keys[by];
  if (!key) return accounts;
  return accounts
    .map((account) => ({ account, value: key(account) }))
    .sort((a, b) => (a.value < b.value ? -1 : Number(a.value > b.value)))
    .map(({ account }) => account);
}
