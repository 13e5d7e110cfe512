import { TestBed } from '@angular/core/testing';
import { Event } from '../../models/event';
import { AccountDataService } from './account-data.service';
import { EventDataService, mayOverlap } from './event-data.service';
import { UserDataService } from './user-data.service';

const visit = {
  OwnerId: 'ana',
  RecordTypeId: 'pdv',
  Velmo_fld_cuenta__c: 'sol',
  Velmo_fld_estado__c: '1',
  Subject: 'Visita PdV',
  StartDateTime: '2026-07-01T08:00:00.000+0000',
  EndDateTime: '2026-07-01T09:00:00.000+0000',
};

describe('Visit store', () => {
  let store: EventDataService;
  const ids = (events: { Id: string }[]) => events.map(({ Id }) => Id);

  beforeEach(() => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    const users = TestBed.inject(UserDataService);
    users.setUsers([{ Id: 'ana' }]);
    users.userId = 'ana';
    store = TestBed.inject(EventDataService);
  });
  afterEach(() => vi.unstubAllEnvs());

  it("lists the user's own visits to an account, newest first", () => {
    const others = [
      { OwnerId: 'luis' },
      { Velmo_fld_estado__c: '4' },
      { Velmo_fld_cuenta__c: 'luna' },
      { __locally_deleted__: true },
    ];
    store.setEvents([
      { ...visit, Id: 'first' },
      ...others.map((difference) => ({ ...visit, Id: 'other', ...difference })),
      { ...visit, Id: 'last', StartDateTime: '2026-07-01T12:00:00.000+0200' },
      { ...visit, Id: 'middle', StartDateTime: '2026-07-01T09:30:00.000+0000' },
      { ...visit, Id: 'before', StartDateTime: '2026-06-30T09:30:00.000+0000' },
    ]);
    expect(ids(store.getEventsByAccountId('sol'))).toEqual(['last', 'middle', 'first', 'before']);
    expect(ids(store.getLastEventsByAccountId('sol'))).toEqual(['last', 'middle', 'first']);
  });

  it("finds visits by their day in the tablet's time zone", () => {
    store.setEvents([
      { ...visit, Id: 'night', StartDateTime: '2026-06-30T22:30:00.000+0000' },
      { ...visit, Id: 'evening before', StartDateTime: '2026-06-30T21:30:00.000+0000' },
      { ...visit, Id: 'whenever', StartDateTime: null },
    ]);
    expect(ids(store.getEventsByDate('2026-07-01', 'ana'))).toEqual(['night']);
    expect(ids(store.getEventsByDate(new Date(2026, 5, 30, 12), 'ana'))).toEqual([
      'evening before',
    ]);
  });

  it('lists a moved visit on its new day while the org has not answered yet', () => {
    store.setEvents([{ ...visit, Id: 'moved' }]);
    const times = {
      StartDateTime: '2026-07-03T08:00:00.000Z',
      EndDateTime: '2026-07-03T09:00:00.000Z',
    };
    const days = () =>
      ['2026-07-01', '2026-07-03'].map((day) => store.getEventsByDate(day, 'ana').length);
    store.noteMove('moved', { ...times });
    store.noteMove('moved', times);
    expect(days()).toEqual([0, 1]);
    store.endMove('moved', times);
    expect(days()).toEqual([1, 0]);
  });

  it.each([
    ['Monday at midnight', '2026-07-05T22:00:00.000+0000', '2026-07-05T22:40:00.000+0000', true],
    ['Friday evening', '2026-07-10T21:30:00.000Z', '2026-07-10T22:10:00.000Z', true],
    ['the whole summer', '2026-06-20T08:00:00.000+0000', '2026-09-01T08:00:00.000+0000', true],
    ['no end', '2026-07-08T08:00:00.000+0000', '', true],
    ['previous week', '2026-07-01T08:00:00.000+0000', '2026-07-01T09:00:00.000+0000', false],
    ['next week', '2026-07-15T08:00:00.000+0000', '2026-07-15T09:00:00.000+0000', false],
    ['no start and end', '', '', false],
  ])(
    'rules out visits that are clearly not in a certain week (visit: %s, may be in the week: $3)',
    (_, StartDateTime, EndDateTime, passes) => {
      const mayBeInWeek = mayOverlap(new Date(2026, 6, 6), new Date(2026, 6, 10));
      expect(mayBeInWeek(new Event({ StartDateTime, EndDateTime }))).toBe(passes);
    },
  );

  it.each([
    ['same times in another time zone', {}, true],
    ['different end', { EndDateTime: '2026-07-01T09:30:00.000+0000' }, false],
    ['different type', { RecordTypeId: 'other' }, false],
    ['annulled visit', { Velmo_fld_estado__c: '4' }, false],
    ['visit of a colleague', { OwnerId: 'luis' }, false],
  ])(
    'checks whether the user already has a visit of the same type at the same time (%s): $2',
    (_, difference, isDuplicate) => {
      store.setEvents([{ ...visit, ...difference }]);
      expect(
        store.isEventDuplicated('pdv', '2026-07-01T10:00:00+02:00', '2026-07-01T11:00:00+02:00'),
      ).toBe(isDuplicate);
    },
  );

  it('finds a visit by the local ID that it had before it was saved, but finds none by an empty ID', () => {
    const newVisit = store.createEventObject();
    expect(newVisit.Velmo_fld_idVelmo__c).toBe(newVisit.Id);
    store.setEvents([visit, { ...newVisit, Id: '00U1' }]);
    expect(store.getEventByIdApp(newVisit.Id)?.Id).toBe('00U1');
    expect(store.getEventByIdApp('')).toBeUndefined();
  });

  it('shows the name of the account in the list of pending changes if the subject of a visit only names its type', async () => {
    await TestBed.inject(AccountDataService).setAccounts([{ Id: 'sol', Name: 'Bar Sol' }], 'GCA');
    store.setEvents([
      { ...visit, Id: '1' },
      { ...visit, Id: '2', Velmo_fld_cuenta__c: 'gone' },
      { ...visit, Id: '3', Subject: 'Oficina' },
    ]);
    for (const event of store.getEvents()) store.noteRefused(event, 'update');
    expect(store.getRecordsToSync().map(({ name }) => name)).toEqual([
      'Bar Sol',
      'Visita PdV',
      'Oficina',
    ]);
  });
});
