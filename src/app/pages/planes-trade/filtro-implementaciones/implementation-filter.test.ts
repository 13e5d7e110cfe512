import { Implementacion } from '../../../models/trade-marketing';
import {
  emptyFilterFor,
  filterImplementations,
  valuesOf,
  type ImplementationFilter,
} from './implementation-filter';

const row = (Id: string, values: Partial<Implementacion>) => ({
  ...new Implementacion({ Id }),
  ...values,
});
const rows = [
  row('1', {
    Nombre_ficha_promocional: 'Plan AB',
    Codigo_pdv: 'XAB12',
    Nombre_pdv: 'Café Río',
    Velmo_fld_fechaDeCreacion__c: '2026-03-02T22:30:00.000+0000',
    Velmo_fld_estadoEntrega__c: 'Entregada',
    Velmo_fld_codigoODSFrostel__c: 'ODS-1',
    Estado: 'En curso',
  }),
  row('2', {
    Nombre_ficha_promocional: 'Plan A',
    Codigo_pdv: '20',
    Nombre_pdv: 'Cafetería',
    Velmo_fld_fechaDeCreacion__c: '2026-03-05',
  }),
  row('3', { Nombre_ficha_promocional: 'plan a' }),
];

it.each<[Partial<ImplementationFilter>, ids: string]>([
  [{ field: '' }, '123'],
  [{ field: 'Nombre_ficha_promocional', text: 'Plan A' }, '12'],
  [{ field: 'Nombre_ficha_promocional', text: '' }, '123'],
  [{ field: 'Estado', text: 'curso' }, '1'],
  [{ field: 'Codigo_pdv', text: 'ab' }, '1'],
  [{ field: 'Codigo_pdv', text: '' }, '123'],
  [{ field: 'Velmo_fld_codigoODSFrostel__c', text: 'ods' }, '1'],
  [{ field: 'Nombre_pdv', text: 'CAFÉ ' }, '1'],
  [{ field: 'Nombre_pdv', text: 'rio' }, ''],
  [{ field: 'Velmo_fld_fechaDeCreacion__c', desde: '2026-03-05' }, '123'],
  [{ field: 'Velmo_fld_fechaDeCreacion__c', hasta: '2026-03-01' }, '123'],
  [{ field: 'Velmo_fld_fechaDeCreacion__c', desde: '2026-03-01', hasta: '2026-03-05' }, '12'],
  [{ field: 'Velmo_fld_fechaDeCreacion__c', desde: '2026-03-05', hasta: '2026-03-05' }, '2'],
  [{ field: 'Velmo_fld_fechaDeCreacion__c', desde: '2026-03-04', hasta: '2026-03-03' }, ''],
])(
  'Filter for installations: %o finds the installations "%s" (each digit is an ID)',
  (filter, ids) => {
    const matchingRows = filterImplementations(rows, { ...emptyFilterFor(''), ...filter });
    expect(matchingRows.map(({ Id }) => Id).join('')).toBe(ids);
  },
);

it('Filter for installations: the options for a field contain each of its values once, but no empty delivery state', () => {
  const values = (field: Parameters<typeof valuesOf>[1]) =>
    valuesOf([...rows, ...rows], field).map(({ label }) => label);
  expect(values('Nombre_ficha_promocional')).toEqual(['Plan A', 'Plan AB', 'plan a']);
  expect(values('Velmo_fld_estadoEntrega__c')).toEqual(['Entregada']);
  expect(values('Estado')).toEqual(['', 'En curso']);
});
