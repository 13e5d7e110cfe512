import { TestBed } from '@angular/core/testing';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { CarouselListsService } from './carousel-lists.service';
import { noRecurrenceFilter } from '../recurrence-search-modal/recurrence-filter';
import type { CarouselEntry, CarouselMode } from '../carousel-entry';

const due = { KX_fld_fechadeAlerta__c: '2026-01-02' };
const remote = { Velmo_fld_habilitadoParaTelematicas__c: true };
const addressIn = (city: string, postalCode: string) => ({ BillingAddress: { city, postalCode } });
const outlets = [
  { Name: 'Bar Sol', ...remote, ...addressIn('Alcalá', '28801') },
  { Name: 'Café Luna', ...due, ...addressIn('Madrid', '28012') },
  { Name: 'Mesón Núñez', ...due, ...remote, ...addressIn('Málaga', '29001') },
  { Name: 'La Barraca', ...due, ...addressIn('Málaga', '29012') },
];

describe('Lists of the carousel', () => {
  let lists: CarouselListsService;

  beforeEach(() => {
    TestBed.inject(RecordTypeDataService).set([
      { Id: 'pdv', DeveloperName: 'KX_rt_pdv', SobjectType: 'Account' },
      { Id: 'dis', DeveloperName: 'KX_rt_distribuidor', SobjectType: 'Account' },
    ]);
    TestBed.inject(AccountDataService).set([
      ...outlets.map((row) => ({ ...row, Id: row.Name, RecordTypeId: 'pdv' })),
      { Id: 'tajo', Name: 'Distribuciones Tajo', RecordTypeId: 'dis' },
      { Id: 'luna', Name: 'Bebidas Luna', RecordTypeId: 'dis' },
    ]);
    TestBed.inject(SegmentacionDataService).set(
      outlets.map(({ Name }) => ({ KX_fld_pdv__c: Name, KX_fld_ejecucion__c: 'EC' })),
    );
    const alert = (pdv: string, kind: string, active = true) => ({
      Velmo_fld_pdv__c: pdv,
      Velmo_fld_notificacion__c: kind,
      Velmo_fld_alertaActiva__c: active,
    });
    TestBed.inject(AlertasDataService).set([
      alert('La Barraca', 'Agenda'),
      alert('Café Luna', 'Aviso'),
      alert('La Barraca', 'Agenda-Campana'),
      alert('Bar Sol', 'Agenda', false),
      alert('gone', 'Agenda'),
    ]);
    TestBed.inject(DistribuidorPreferenteDataService).set(
      [
        ['Bar Sol', 'tajo'],
        ['Mesón Núñez', 'tajo'],
        ['La Barraca', 'luna'],
      ].map(([pdv, distributor]) => ({
        KX_fld_pdv__c: pdv,
        KX_fld_distribuidor__c: distributor,
      })),
    );
    lists = TestBed.runInInjectionContext(() => new CarouselListsService());
    lists.listadoPdvs = ['Café Luna', 'La Barraca'];
  });

  const names = (entries: CarouselEntry[]) =>
    entries.map((entry) =>
      'cuenta' in entry ? entry.cuenta.Name + (entry.esVirtual ? ' (virtual)' : '') : '',
    );

  it.each<[string, CarouselMode, string[]]>([
    ['GCA', 'critica', ['La Barraca', 'La Barraca']],
    [
      'GCA',
      'recurrencia',
      ['La Barraca', 'Bar Sol (virtual)', 'Mesón Núñez (virtual)', 'Café Luna', 'Mesón Núñez'],
    ],
    ['GCA', 'cliente', ['La Barraca', 'Café Luna']],
    ['GCC', 'recurrencia', ['Café Luna', 'Mesón Núñez', 'La Barraca']],
    ['PRO QVR', 'cliente', ['Café Luna', 'La Barraca']],
  ])(
    'contain the correct accounts: for a %s user, the list "%s" contains %j',
    (profile, mode, expected) => {
      TestBed.inject(ProfileDataService).myProfile = profile;
      expect(names(lists.entriesOf(mode))).toEqual(expected);
    },
  );

  it('find unvisited points of sale whose IDs the org returns in the short form', () => {
    const Id = '001000000000009AAA';
    TestBed.inject(AccountDataService).append([{ Id, Name: 'Bar Feria', RecordTypeId: 'pdv' }]);
    lists.listadoPdvs = [Id.slice(0, 15)];
    expect(names(lists.entriesOf('cliente'))).toEqual(['Bar Feria']);
  });

  it.each([
    [{}, 3],
    [{ localidad: 'malaga' }, 2],
    [{ localidad: 'malaga', codPostal: '012' }, 1],
    [{ codPostal: '012' }, 2],
    [{ pdvName: 'BAR' }, 1],
    // The search distinguishes "n" from "ñ", so "nunez" doesn't find "Núñez".
    [{ pdvName: 'nunez' }, 0],
    [{ distribuidorName: 'tajo' }, 1],
    // The filter for distributors finds the distributor "Bebidas Luna", but not the point of sale "Café
    // Luna".
    [{ distribuidorName: 'luna' }, 1],
    // The names of both distributors, "Distribuciones Tajo" and "Bebidas Luna", contain a "b".
    [{ distribuidorName: 'b' }, 2],
    [{ distribuidorName: 'barraca' }, 0],
    [{ localidad: ' ', codPostal: ' ', distribuidorName: ' ', pdvName: ' ' }, 3],
  ])(
    'contain the correct number of accounts if the user filters them by %j: %i',
    (filter, count) => {
      const entries = lists.entriesOf('recurrencia');
      expect(lists.filter(entries, { ...noRecurrenceFilter(), ...filter })).toHaveLength(count);
    },
  );
});
