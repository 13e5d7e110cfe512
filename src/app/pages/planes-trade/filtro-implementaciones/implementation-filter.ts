import { endOfDay, parseISO } from 'date-fns';
import {
  optionsOf,
  type SelectOption,
} from '../../../components/basics/inputs/select-input/select-option';
import type { Implementacion } from '../../../models/trade-marketing';
import { inOrder } from '../../../services/utils/in-order';

/** What implementations can be narrowed by, and how the user says it: he picks a value, writes a text or picks two days. */
export const filterFields = [
  { value: 'Nombre_ficha_promocional', label: 'Plan de activación', kind: 'value' },
  { value: 'Codigo_pdv', label: 'Código PDV', kind: 'text' },
  { value: 'Nombre_pdv', label: 'Nombre PDV', kind: 'text' },
  { value: 'Velmo_fld_fechaDeCreacion__c', label: 'Fecha de creación', kind: 'days' },
  { value: 'Velmo_fld_estadoEntrega__c', label: 'Estado de entrega', kind: 'value' },
  { value: 'Velmo_fld_codigoODSFrostel__c', label: 'Código ODS', kind: 'text' },
  { value: 'Estado', label: 'Estado', kind: 'value' },
] as const;

type FilterField = (typeof filterFields)[number]['value'];

/** One criterion: whoever chooses another field begins anew. */
export interface ImplementationFilter {
  field: FilterField | '';
  /** What the field has to contain. */
  text: string;
  /** The first and the last day. One alone says nothing yet. */
  desde: string;
  hasta: string;
}

export const filterBy = (field: ImplementationFilter['field']): ImplementationFilter => ({
  field,
  text: '',
  desde: '',
  hasta: '',
});

/** Gives the same list as long as nothing narrows it. */
export function filterImplementations(
  rows: Implementacion[],
  { field, text, desde, hasta }: ImplementationFilter,
): Implementacion[] {
  const chosen = filterFields.find(({ value }) => value === field);
  if (!chosen || !(text || (desde && hasta))) return rows;
  const [first, last] = [parseISO(desde), endOfDay(parseISO(hasta))];
  const lower = text.toLowerCase();
  const passes = {
    value: (held: string) => held.includes(text),
    text: (held: string) => held.toLowerCase().includes(lower),
    days: (held: string) => first <= parseISO(held) && parseISO(held) <= last,
  }[chosen.kind];
  return rows.filter((row) => passes(row[chosen.value]));
}

/** Every value that the field has in one of the rows. Only a delivery state has to be known to be offered. */
export function valuesOf(rows: Implementacion[], field: FilterField): SelectOption[] {
  const values = new Set(rows.map((row) => row[field]));
  if (field === 'Velmo_fld_estadoEntrega__c') values.delete('');
  return inOrder(optionsOf(...values), { by: 'label', descending: false });
}
