import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { EventsService } from '../screen/events.service';
import { AccountDataService } from './account-data.service';
import { ProfileDataService } from './profile-data.service';
import { RecordTypeDataService } from './record-type-data.service';
import { SegmentacionDataService } from './segmentacion-data.service';

describe('Account store', () => {
  const org = useOrg();
  let store: AccountDataService;
  const names = () => store.getAccounts().map(({ Name }) => Name);

  beforeEach(() => {
    store = TestBed.inject(AccountDataService);
    TestBed.inject(RecordTypeDataService).setRecordTypes([
      { Id: 'pdv', DeveloperName: 'KX_rt_pdv', SobjectType: 'Account' },
      { Id: 'dis', DeveloperName: 'KX_rt_distribuidor', SobjectType: 'Account' },
    ]);
  });

  describe('for a GCC user', () => {
    const outlets = [{ Id: 'sol', Name: 'Bar Sol', RecordTypeId: 'pdv' }];

    it('shows the points of sale immediately, and adds the distributors when they arrive', async () => {
      const download = store.setAccounts(outlets, 'GCC');
      expect(names()).toEqual(['Bar Sol']);
      await download;
      expect(names().length).toBeGreaterThan(5);
      expect(store.getAccounts().at(-1)!.BillingAddress.city).toEqual(expect.any(String));
    });

    it.each([
      ...Object.entries(failures),
      ['answered with code 404', { body: { codigoRespuesta: '404' } }],
    ])('keeps the points of sale if the request for distributors fails: %s', async (_, failure) => {
      await org.answer('verTodo', failure);
      await store.setAccounts(outlets, 'GCC');
      expect(names()).toEqual(['Bar Sol']);
    });
  });

  it.each([
    ['GCA', [true, true], 1],
    ['GCA', [false, false], 0],
    ['PRO QVR', [true], 0],
  ])(
    'offers the Lumaro expenses only to GCA users with an account in the Lumaro programme: profile %s, accounts in the programme %j',
    async (profile, included, times) => {
      const listener = vi.fn();
      TestBed.inject(EventsService).event.subscribe(listener);
      await store.setAccounts(
        included.map((Lum_fld_incluidoEnLumaro__c) => ({ Lum_fld_incluidoEnLumaro__c })),
        profile,
      );
      expect(listener.mock.calls).toEqual(Array(times).fill([{ eventName: 'verGastos' }]));
    },
  );

  it('lists a point of sale as due for a visit as soon as the day of its next recurring visit has begun', async () => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    vi.useFakeTimers({ now: new Date('2026-01-02T00:30:00+01:00'), toFake: ['Date'] });
    const due = { RecordTypeId: 'pdv', KX_fld_fechadeAlerta__c: '2026-01-02' };
    const rows = {
      due,
      'without a date': { ...due, KX_fld_fechadeAlerta__c: null },
      later: { ...due, KX_fld_fechadeAlerta__c: '2026-01-03' },
      planned: { ...due, KX_fld_isRecurrencyPlanned__c: true },
      closing: { ...due, KX_fld_bloqueado__c: true },
      cancelled: { ...due, Velmo_fld_motivoCierreVisitaRec__c: '1' },
      distributor: { ...due, RecordTypeId: 'dis' },
      'execution ED': due,
      'without a segmentation': due,
    };
    await store.setAccounts(
      Object.entries(rows).map(([Id, row]) => ({ Id, ...row })),
      'GCA',
    );
    TestBed.inject(SegmentacionDataService).setSegmentaciones(
      Object.keys(rows)
        .slice(0, -1)
        .map((Id) => ({
          KX_fld_pdv__c: Id,
          KX_fld_ejecucion__c: Id === 'execution ED' ? 'ED' : 'EC',
        })),
    );
    expect(store.getRecurrenceAccount().map(({ Id }) => Id)).toEqual(['due']);
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it('returns points of sale that are enabled for remote visits, but only to GCA users', async () => {
    const enabled = { Velmo_fld_habilitadoParaTelematicas__c: true };
    await store.setAccounts(
      [
        { Id: 'sol', RecordTypeId: 'pdv', ...enabled },
        { Id: 'luna', RecordTypeId: 'pdv' },
        { Id: 'ebro', RecordTypeId: 'dis', ...enabled },
      ],
      'GCA',
    );
    const profiles = TestBed.inject(ProfileDataService);
    profiles.myProfile = 'GCA';
    expect(store.getVisitasVirtuales().map(({ Id }) => Id)).toEqual(['sol']);
    profiles.myProfile = 'GCC';
    expect(store.getVisitasVirtuales()).toEqual([]);
  });

  it('finds an account by part of its name, ignoring accents and case', async () => {
    await store.setAccounts([{ Name: 'Casa Ana' }, { Name: 'Bar ESTACIÓN' }], 'GCA');
    expect(store.getAccountByName(' estacion')?.Name).toBe('Bar ESTACIÓN');
    expect(store.getAccountByName('')).toBeUndefined();
  });
});
