import { endOfDay, parseISO } from 'date-fns';
import {
  optionsOf,
  type SelectOption,
} from '../../../components/basics/inputs/select-input/select-option';
import type { Implementacion } from '../../../models/trade-marketing';
import { sortRows } from '../../../services/utils/sort-rows';

/**
 * Fields by which users can filter the list of installations. `kind` is the kind of input: a drop-down list
 * with the existing values, a typed text, or two days.
 */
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

/**
 * Filter for the list of installations by one field. If the user selects another field, the values that they
 * have entered are cleared.
 */
export interface ImplementationFilter {
  field: FilterField | '';
  text: string;
  /**
   * First and last day of a period in which the installations were created. The filter has no effect until
   * both days are set.
   */
  desde: string;
  hasta: string;
}

export const emptyFilterFor = (field: ImplementationFilter['field']): ImplementationFilter => ({
  field,
  text: '',
  desde: '',
  hasta: '',
});

/** Returns the installations that match the filter. If the filter is empty, returns the original array. */
export function filterImplementations(
  rows: Implementacion[],
  { field, text, desde, hasta }: ImplementationFilter,
): Implementacion[] {
  const selectedField = filterFields.find(({ value }) => value === field);
  if (!selectedField || !(text || (desde && hasta))) return rows;
  const [first, last] = [parseISO(desde), endOfDay(parseISO(hasta))];
  const lower = text.trim().toLowerCase();
  const matches = {
    value: (value: string) => value.includes(text),
    text: (value: string) => value.toLowerCase().includes(lower),
    days: (value: string) => first <= parseISO(value) && parseISO(value) <= last,
  }[selectedField.kind];
  return rows.filter((row) => matches(row[selectedField.value]));
}

/**
 * Returns the values that a field has in the list of installations, as options for the filter. If some
 * installations have no value, there is an empty option too. The delivery state never has one.
 */
export function valuesOf(rows: Implementacion[], field: FilterField): SelectOption[] {
  const values = new Set(rows.map((row) => row[field]));
  if (field === 'Velmo_fld_estadoEntrega__c') values.delete('');
  return sortRows(optionsOf(...values), { by: 'label', descending: false });
}
