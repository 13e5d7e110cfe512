import { format, parseISO } from 'date-fns';
import type { AccountFacts } from '../../models/account-facts';
import type { AccountFilters } from '../../models/account-filters';
import { isStr2IncludedInStr1 } from './texts';

/**
 * For each filter with a text or a code, such as the town or the channel, the field of `AccountFacts` that it
 * checks.
 */
const fields = {
  canal: 'canal',
  frente: 'frente',
  ejecucion: 'ejecucion',
  codigoPostal: 'postal',
  opb: 'opb',
  perfil: 'perfil',
  nombre: 'name',
  localidad: 'city',
  direccion: 'street',
  provincia: 'provincia',
  telefono: 'telefono',
} as const;

/** Filter value for accounts without a channel. */
export const withoutChannel = 'Sin canal';
/** Filter value for accounts without a profile. */
export const withoutProfile = 'Sin perfil';

/** Whether a value passes a filter. An empty filter accepts every value. */
export function validationField(value: string, filter: string): boolean {
  if (!filter) return true;
  if (filter === withoutChannel || filter === withoutProfile) return !value || value === filter;
  return !!value && isStr2IncludedInStr1(value, filter);
}

/** Returns the accounts that pass the filters for texts and codes, such as the town and the medal. */
export function filterByFields<T extends AccountFacts>(
  accounts: T[],
  filters: AccountFilters,
): T[] {
  const activeFilters = Object.entries(fields).filter(
    ([key]) => filters[key as keyof typeof fields],
  );
  return accounts.filter((account) =>
    activeFilters.every(([key, field]) =>
      validationField(account[field], filters[key as keyof typeof fields]),
    ),
  );
}

/**
 * Returns the accounts that pass the filters for three facts: whether the account is marked for closing,
 * whether promoters look after it ("bottle development"), and the day on which it was registered.
 */
export function filterByFlags<T extends AccountFacts>(accounts: T[], filters: AccountFilters): T[] {
  const { checkBloqueado, checkDesBotella } = filters;
  // The date picker returns a local time, but the org stores only the day of the registration.
  const from = filters.fechaAlta && format(parseISO(filters.fechaAlta), 'yyyy-MM-dd');
  return accounts.filter(
    ({ baja, desarrollo, fechaAlta }) =>
      passesFlagFilter(baja, checkBloqueado) &&
      passesFlagFilter(desarrollo, checkDesBotella) &&
      fechaAlta >= from,
  );
}

/**
 * Whether a flag passes a filter. The filter "Si" accepts only true, "No" only false, and any other filter
 * both.
 */
export const passesFlagFilter = (flag: boolean, filter: string) =>
  (filter !== 'Si' || flag) && (filter !== 'No' || !flag);
