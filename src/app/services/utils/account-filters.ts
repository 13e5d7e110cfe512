import { format, parseISO } from 'date-fns';
import type { AccountFacts } from '../../models/account-facts';
import type { AccountFilters } from '../../models/account-filters';
import { isStr2IncludedInStr1 } from './texts';

/** For each filter that is a text or a code, where an account holds it. */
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

/** Stand for accounts to which the org has given no channel, or no profile. */
export const withoutChannel = 'Sin canal';
export const withoutProfile = 'Sin perfil';

/** Whether the value passes a filter. No filter lets everything through. */
export function validationField(value: string, filter: string): boolean {
  if (!filter) return true;
  if (filter === withoutChannel || filter === withoutProfile) return !value || value === filter;
  return !!value && isStr2IncludedInStr1(value, filter);
}

/** Keeps the accounts that pass the filters for texts and codes. */
export function filterByFields<T extends AccountFacts>(
  accounts: T[],
  filters: AccountFilters,
): T[] {
  const given = Object.entries(fields).filter(([key]) => filters[key as keyof typeof fields]);
  return accounts.filter((account) =>
    given.every(([key, field]) =>
      validationField(account[field], filters[key as keyof typeof fields]),
    ),
  );
}

/** Keeps the accounts that pass the filters for the closing mark, bottle development and sign-up. */
export function filterByMarks<T extends AccountFacts>(accounts: T[], filters: AccountFilters): T[] {
  const { checkBloqueado, checkDesBotella } = filters;
  // Days of the org, and the picker's local times, begin with the day.
  const from = filters.fechaAlta && format(parseISO(filters.fechaAlta), 'yyyy-MM-dd');
  return accounts.filter(
    ({ baja, desarrollo, fechaAlta }) =>
      agrees(baja, checkBloqueado) && agrees(desarrollo, checkDesBotella) && fechaAlta >= from,
  );
}

/** Whether a mark passes a filter of "Si", "No" or anything else, which lets both through. */
export const agrees = (mark: boolean, filter: string) =>
  (filter !== 'Si' || mark) && (filter !== 'No' || !mark);
