import type { Account, DistribuidorPreferente } from '../../../models/account';
import { Alerta } from '../../../models/alert';
import { RecordType } from '../../../models/organisation';
import { categoriesOf, matchesSearch, initialCategory } from './alert-list';
import type { AlertRow } from './alert-row';

const types = ['Velmo_rt_chillgrid', 'Velmo_rt_aperturas', 'Velmo_rt_aaee'].map(
  (DeveloperName) => new RecordType({ DeveloperName, Name: DeveloperName.slice(9) }),
);
const rowOf = (DeveloperName: string): AlertRow => ({
  alerta: new Alerta({ RecordType: { DeveloperName, Id: '' } }),
  objetivo: '',
});

it.each([
  [
    'the first category with alerts',
    types,
    ['Velmo_rt_aaee', 'Velmo_rt_aperturas'],
    'Velmo_rt_aperturas',
  ],
  ['the first category if there are no alerts', types, [], 'Velmo_rt_chillgrid'],
  ['nothing if there are no categories', [], [], ''],
])('Alert list initially selects %s', (_, recordTypes, alerts, expected) =>
  expect(initialCategory(categoriesOf(recordTypes, false), alerts.map(rowOf))).toBe(expected),
);

it('Alert list has only the category for new points of sale if the user has a profile that handles no other alerts', () => {
  expect(categoriesOf(types, true)).toEqual([{ key: 'Velmo_rt_aperturas', value: 'aperturas' }]);
  expect(categoriesOf(types.slice(0, 1), true)).toEqual([]);
});

describe('Alert search', () => {
  const alerta = new Alerta({
    Velmo_fld_fechaInicio__c: '2025-03-14',
    Velmo_fld_puntoDeVenta__c: 'Local en obras',
    Velmo_fld_descripcionAlerta__c: 'Toca renovar',
  });
  const assignedAlert: AlertRow = {
    alerta,
    pdv: { Name: 'CAFÉ ÁNFORA' } as Account,
    objetivo: 'Fidelización',
    distribuidor: {
      KX_fld_nombreDistribuidor__c: 'Sin distribuidor preferente',
    } as DistribuidorPreferente,
  };
  const potentialAlert: AlertRow = { alerta, objetivo: '' };

  it.each([
    ['', assignedAlert, true],
    ['cafe anf', assignedAlert, true],
    ['2025-03', assignedAlert, true],
    ['14/03/2025', assignedAlert, false],
    ['fidelizacion', assignedAlert, true],
    ['sin distri', assignedAlert, true],
    ['renovar', assignedAlert, false],
    ['', potentialAlert, true],
    ['2025-03', potentialAlert, true],
    ['obras', potentialAlert, false],
  ])('finds the alert with the search text $0: $2', (search, row, isFound) =>
    expect(matchesSearch(search)(row)).toBe(isFound),
  );
});
