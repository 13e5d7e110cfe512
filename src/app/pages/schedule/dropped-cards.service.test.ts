import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import type { Account } from '../../models/account';
import type { Row } from '../../models/record';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { RecurrenciaVisitaDistService } from '../../services/data/recurrencia-visita-dist.service';
import { UserDataService } from '../../services/data/user-data.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import type { CarouselEntry, CarouselMode, DistributorEntry, OutletEntry } from './carousel-entry';
import { DroppedCardsService } from './dropped-cards.service';
import { CarouselListsService } from './recurrence-carousel/carousel-lists.service';

const times = ['2027-03-30T07:00:00.000Z', '2027-03-30T07:40:00.000Z'] as const;
const isDue = async () => true;

describe('Cards dropped on the calendar', () => {
  const org = useOrg();
  const openModal = vi.fn();

  /**
   * Signs in a user with this profile. Returns a point of sale that belongs to another user and, if possible,
   * has visit reminders.
   */
  async function start(profile: string): Promise<Account> {
    openModal.mockReset();
    Object.assign(TestBed.inject(NotificationsService), { openModal });
    await org.signIn(demoUsers.find((user) => user.profile === profile)!);
    await org.download();
    const [accountWithReminders] = TestBed.inject(AlertasDataService).dameAlertasRecurrencia();
    const account = accountWithReminders ?? TestBed.inject(AccountDataService).list()[0];
    const users = TestBed.inject(UserDataService);
    account.OwnerId = users.getUsers().find(({ Id }) => Id !== users.userId)!.Id;
    return account;
  }
  const lastVisit = async () => (await org.client.records('Event')).at(-1)!;

  it.each([
    ['GCA', 'critica', false, 'Visita PdV', true],
    ['GCA', 'recurrencia', true, 'Visita Virtual', false],
    ['GCA', 'cliente', false, 'Visita PdV', false],
    ['GCC', 'recurrencia', false, 'Visita PdV', true],
    ['PRO QVR', 'cliente', false, 'Visita Promotor BH', false],
  ] as const)(
    'create a visit with the correct type, owner and reminders: profile %s, list "%s", virtual visit: %s',
    async (profile, mode, esVirtual, Subject, hasReminders) => {
      // Create the service before the user signs in. This checks that it uses the profile of that user, not
      // the previous profile.
      const visits = TestBed.inject(DroppedCardsService);
      const cuenta = await start(profile);
      openModal.mockImplementation((_, { alertas }) =>
        alertas.map((alerta: object) => ({ alerta, seleccionada: true })),
      );
      expect(await visits.createEvent({ cuenta, esVirtual }, mode, ...times, isDue)).toBe(true);
      expect(openModal).toHaveBeenCalledTimes(hasReminders ? 1 : 0);
      expect(await lastVisit()).toMatchObject({
        Subject,
        Velmo_fld_cuenta__c: cuenta.Id,
        Velmo_fld_visitaCritica__c: hasReminders,
        // Promoters own the visits that they plan. Otherwise, these visits would appear in the agenda of the
        // account's owner.
        OwnerId: profile === 'GCA' ? cuenta.OwnerId : TestBed.inject(UserDataService).userId,
      });
    },
  );

  it('create only one visit if the user drops the same card again after a lost response', async () => {
    const cuenta = await start('GCA');
    const drop = (...hours: readonly [string, string]) =>
      TestBed.inject(DroppedCardsService).createEvent(
        { cuenta, esVirtual: false },
        'cliente',
        ...hours,
        isDue,
      );
    /**
     * Simulates a lost response: the org creates the next visit, but the connection breaks before it
     * responds. The query that looks for the created visit fails too, so Velmo can't know that the visit
     * exists.
     */
    const loseNextCreation = () =>
      org.client.steer({
        answers: [
          { match: 'GET', delay: 1, times: 1 },
          { match: 'POST', lose: true, times: 1 },
          { match: 'GET', drop: true, times: 1 },
        ],
      });
    const { length } = await org.client.records('Event');
    await loseNextCreation();
    expect(await drop(...times)).toBe(false);
    // When the user drops the card again, Velmo finds the created visit and moves it to the new time. But the
    // org rejects this change.
    await org.answer('PATCH', { status: 400 });
    expect(await drop('2027-03-29T08:00:00.000Z', '2027-03-29T08:40:00.000Z')).toBe(false);
    await org.client.steer({ answers: [] });
    const later = ['2027-03-30T08:00:00.000Z', '2027-03-30T08:40:00.000Z'] as const;
    expect(await drop(...later)).toBe(true);
    expect(await lastVisit()).toMatchObject({ StartDateTime: later[0].replace('Z', '+0000') });
    expect(await org.client.records('Event')).toHaveLength(length + 1);

    // After a successful save, dropping the same card creates another visit.
    expect(await drop(...times)).toBe(true);
    expect(await org.client.records('Event')).toHaveLength(length + 2);

    // After a new sign-in, the agenda shows the visit whose response was lost. Dropping the card then creates
    // another visit, instead of moving the existing one.
    await loseNextCreation();
    expect(await drop(...times)).toBe(false);
    await start('GCA');
    expect(await drop(...later)).toBe(true);
    expect(await org.client.records('Event')).toHaveLength(length + 4);
  });

  describe('after a change on another tablet', () => {
    let lists: CarouselListsService;
    const drop = (entry: CarouselEntry, mode: CarouselMode) => {
      const cards = TestBed.inject(DroppedCardsService);
      const check = () => lists.isStillDue(entry, mode);
      return 'cuenta' in entry
        ? cards.createEvent(entry, mode, ...times, check)
        : cards.crearEventDistribuidor(entry, ...times, check);
    };

    beforeEach(async () => {
      await start('GCA');
      lists = TestBed.runInInjectionContext(() => new CarouselListsService());
      lists.listadoPdvs = [TestBed.inject(AccountDataService).list()[0].Id];
      openModal.mockImplementation((_, { alertas }) =>
        alertas.map((alerta: object) => ({ alerta, seleccionada: true })),
      );
    });

    it.each<[CarouselMode, at: number, type: string]>([
      ['critica', 0, 'Velmo_rt_visitaPdv'],
      ['recurrencia', -1, 'Velmo_rt_visitaPdv'],
      ['recurrencia', 0, 'Velmo_rt_visitaTelematica'],
      ['cliente', 0, 'Velmo_rt_visitaPdv'],
      ['recurrenciaDistribuidor', 0, 'Velmo_rt_reunionComercialDistribuidor'],
    ])(
      'create no second visit if a visit is already planned: list "%s", card %i, type %s',
      async (mode, index, type) => {
        const entry = lists.entriesOf(mode).at(index)!;
        const accountId =
          'cuenta' in entry ? entry.cuenta.Id : entry.distribuidor.Velmo_fld_distribuidor__c;
        const { Id: RecordTypeId } = TestBed.inject(
          RecordTypeDataService,
        ).getRecordTypeByDeveloperName(type, 'Event')!;
        const visit = {
          // Visits to points of sale belong to the owner of the account.
          OwnerId:
            'cuenta' in entry ? entry.cuenta.OwnerId : TestBed.inject(UserDataService).userId,
          RecordTypeId,
          Velmo_fld_cuenta__c: accountId,
          Velmo_fld_estado__c: '1',
          StartDateTime: '2027-03-29T07:00:00.000Z',
        };
        await org.client.steer({ records: { Event: [visit] } });
        expect(await drop(entry, mode)).toBe(false);
        expect(org.shownMessages).toEqual([
          expect.stringMatching(/ya está planificada para el 29\/03\/2027 a las \d\d:00/),
        ]);
        expect(await org.client.records('Event')).toHaveLength(1);
      },
    );

    it.each([
      ['a colleague has planned the same meeting', '2027-03-29T07:00:00.000Z', false],
      ['the user has never closed a past meeting', '2020-03-29T07:00:00.000Z', true],
    ])('create a meeting with a distributor although %s', async (_, StartDateTime, isOwn) => {
      const [entry] = lists.entriesOf('recurrenciaDistribuidor') as DistributorEntry[];
      const users = TestBed.inject(UserDataService);
      const type = TestBed.inject(RecordTypeDataService).getRecordTypeByDeveloperName(
        entry.distribuidor.Velmo_fld_tipodeVisita__c,
        'Event',
      )!;
      const planned = {
        OwnerId: users.getUsers().find(({ Id }) => (Id === users.userId) === isOwn)!.Id,
        RecordTypeId: type.Id,
        Velmo_fld_cuenta__c: entry.distribuidor.Velmo_fld_distribuidor__c,
        Velmo_fld_estado__c: '1',
        StartDateTime,
      };
      await org.client.steer({ records: { Event: [planned] } });
      expect(await drop(entry, 'recurrenciaDistribuidor')).toBe(true);
      expect(await org.client.records('Event')).toHaveLength(2);
    });

    it.each<[CarouselMode, at: number, object: string, changes: Row]>([
      ['critica', 0, 'Velmo_obj_alertas__c', { Velmo_fld_alertaActiva__c: false }],
      ['recurrencia', -1, 'Account', { KX_fld_isRecurrencyPlanned__c: true }],
      ['recurrencia', 0, 'Account', { Velmo_fld_habilitadoParaTelematicas__c: false }],
      [
        'recurrenciaDistribuidor',
        0,
        'Velmo_obj_recurrenciaVisitas__c',
        { Velmo_fld_fechaAlerta__c: '2099-01-01' },
      ],
    ])(
      'disappear and create no visit if the visit is no longer due: list "%s", card %i',
      async (mode, index, object, changes) => {
        const entry = lists.entriesOf(mode).at(index)!;
        await org.client.steer({ changes: { [object]: changes } });
        expect(await drop(entry, mode)).toBe(false);
        expect(org.shownMessages).toEqual([expect.stringContaining('ya no está pendiente')]);
        expect(lists.entriesOf(mode)).not.toContainEqual(entry);
        expect(await org.writes()).toEqual([]);
      },
    );
  });

  it('set the next date for accompanying a distributor only after the org has accepted the planned visit', async () => {
    await start('GCA');
    const recurrences = TestBed.inject(RecurrenciaVisitaDistService);
    const distribuidor = recurrences
      .list()
      .find(
        (row) => row.Velmo_fld_tipodeVisita__c === 'Velmo_rt_salidaAcompanamientoDistribuidor',
      )!;
    const previousDate = distribuidor.Velmo_fld_fechaAlerta__c;
    const drop = () =>
      TestBed.inject(DroppedCardsService).crearEventDistribuidor({ distribuidor }, ...times, isDue);

    expect(await drop()).toBe(false);
    expect(await org.client.requests()).toEqual([]);

    const distributorId = TestBed.inject(AccountDataService).getAccountsDis().at(-1)!.Id;
    openModal.mockResolvedValue(distributorId);
    await org.answer('sobjects/Event', { status: 400 });
    expect(await drop()).toBe(false);
    expect(distribuidor.Velmo_fld_fechaAlerta__c).toBe(previousDate);

    await org.client.steer({ answers: [] });
    expect(await drop()).toBe(true);
    expect(await lastVisit()).toMatchObject({ Velmo_fld_cuenta__c: distributorId });
    expect(distribuidor.Velmo_fld_distribuidor__c).toBe(distributorId);
    expect(distribuidor.Velmo_fld_fechaAlerta__c > previousDate).toBe(true);
  });

  it.each<[CarouselMode, at: number]>([
    ['critica', 0],
    ['recurrencia', -1],
    ['recurrencia', 0],
  ])(
    'leave the carousel as soon as their visit exists, and return only if the next steps fail: list "%s", card %i',
    async (mode, index) => {
      await start('GCA');
      openModal.mockImplementation((_, { alertas }) =>
        alertas.map((alerta: object) => ({ alerta, seleccionada: true })),
      );
      TestBed.inject(NotificationsService).askForRetry = async () => false;
      const lists = TestBed.runInInjectionContext(() => new CarouselListsService());
      const entry = lists.entriesOf(mode).at(index) as OutletEntry;
      const cards = TestBed.inject(DroppedCardsService);
      await org.answer('PATCH', { delay: 200, status: 400 });
      const dropped = cards.createEvent(entry, mode, ...times, isDue);
      expect(await dropped).toBe(true);
      expect(lists.entriesOf(mode)).not.toContainEqual(entry);
      await org.completed(dropped);
      expect(lists.entriesOf(mode)).toContainEqual(entry);
    },
  );
});
