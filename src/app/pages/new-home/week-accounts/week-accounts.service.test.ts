import { TestBed } from '@angular/core/testing';
import type { Rule } from '../../../../../org/steering';
import { useOrg } from '../../../../testing/org';
import { EstadoVisita } from '../../../constants/codes';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { TodayService } from '../../../services/screen/today.service';
import { PagesService } from '../../../services/screen/pages.service';
import { WeekAccountsService } from './week-accounts.service';

describe('Accounts of the week', () => {
  const org = useOrg();
  let week: WeekAccountsService;

  const setDay = (day: string) => {
    vi.setSystemTime(`${day}T09:00:00+01:00`);
    TestBed.inject(TodayService).refresh();
  };
  const visit = (account: string, day: string) => ({
    Velmo_fld_cuenta__c: account,
    StartDateTime: `${day}T12:00:00+01:00`,
  });
  const volumes = () =>
    week.listaSemana.map(({ name, acumuladoAcVentaAnioActual: litres }) => `${name}: ${litres}`);

  beforeEach(() => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    vi.useFakeTimers({ toFake: ['Date'] });
    setDay('2027-01-28');
    TestBed.inject(AccountDataService).set([
      { Id: 'sol', Name: 'Bar Sol' },
      { Id: 'luna', Name: 'Bar Luna' },
    ]);
    TestBed.inject(EventDataService).set([
      visit('sol', '2027-01-28'),
      visit('sol', '2027-02-01'),
      visit('luna', '2027-02-02'),
    ]);
    week = TestBed.runInInjectionContext(() => new WeekAccountsService());
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  const figures = (litres: number) => ({ acumuladoAcVentaAnioActual: litres });

  it('get new sales figures from the org on each new day, and keep the previous ones if the download fails', async () => {
    await org.answer('home', { body: { sol: figures(9000) } });
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9000']);

    setDay('2027-01-29');
    await org.answer('home', { status: 500 });
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9000']);
    expect(org.shownMessages).toEqual([]);

    await org.answer('home', { body: { sol: figures(9500) } });
    week.retryFailure();
    expect(week.retryCount()).toBe(1);
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9500']);

    setDay('2027-02-01');
    await org.answer('home', { body: { sol: figures(700), luna: figures(300) } });
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 700', 'Bar Luna: 300']);
  });

  /** Starts to update the accounts, and waits until the org has received the request for their sales figures. */
  async function startDownload(answer: Omit<Rule, 'match'>) {
    await org.client.clearRequests();
    await org.answer('home', { ...answer, hold: true });
    const isUpdated = week.reloadAccounts();
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
    return { isUpdated };
  }
  /** Returns the accounts whose sales figures were downloaded, for each request. */
  const requestedAccounts = async () => (await org.client.requests()).map(({ body }) => body);

  it('all get new sales figures if the user plans a visit during their download', async () => {
    await org.answer('home', { body: { sol: figures(9000) } });
    await week.reloadAccounts();

    setDay('2027-01-29');
    await startDownload({ body: { sol: figures(9500), luna: figures(300) } });
    TestBed.inject(EventDataService).set([visit('sol', '2027-01-28'), visit('luna', '2027-01-29')]);
    const downloads = [week.reloadAccounts(), week.reloadAccounts()];
    await org.client.release();
    await Promise.all(downloads);
    expect(volumes()).toEqual(['Bar Sol: 9500', 'Bar Luna: 300']);
    expect(await requestedAccounts()).toEqual([['sol'], ['luna']]);
  });

  it.each([
    ['succeeds', { body: { sol: figures(9500) } }, 'Bar Sol: 9500', 0],
    ['fails', { status: 500 }, 'Bar Sol: null', 1],
  ])(
    "ignore yesterday's figures if they arrive after midnight and the next download %s",
    async (_, answer, volume, retries) => {
      await startDownload({ body: { sol: figures(9000) } });
      setDay('2027-01-29');
      // The new rule also releases the first response.
      await org.answer('home', answer);
      await week.reloadAccounts();
      expect(volumes()).toEqual([volume]);
      week.retryFailure();
      expect(week.retryCount()).toBe(retries);
    },
  );

  it('get their sales figures only once if the visits change during the download and the page is hidden', async () => {
    const { isUpdated } = await startDownload({ body: { sol: figures(9000) } });
    TestBed.inject(EventDataService).set([visit('sol', '2027-01-29')]);
    await org.client.release();
    await isUpdated;
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9000']);
    expect(week.listaSemana[0].fecha).toBe('2027-01-29');
    expect(await org.client.requests()).toHaveLength(1);
  });

  it('appear after the first response if a visit was added meanwhile, and then only the missing figures are downloaded', async () => {
    const accounts = TestBed.inject(AccountDataService);
    accounts.set([{ Id: 'sol', Name: 'Bar Sol' }]);
    TestBed.inject(EventDataService).set([visit('sol', '2027-01-28'), visit('luna', '2027-01-29')]);
    const first = await startDownload({ body: { sol: figures(9000), luna: figures(300) } });
    accounts.append([{ Id: 'luna', Name: 'Bar Luna' }]);
    const isUpdatedAgain = week.reloadAccounts();
    await org.client.release();
    expect(await first.isUpdated).toBe(true);
    expect(volumes()).toEqual(['Bar Sol: 9000', 'Bar Luna: null']);
    expect(await isUpdatedAgain).toBe(true);
    expect(volumes()).toEqual(['Bar Sol: 9000', 'Bar Luna: 300']);
    expect(await requestedAccounts()).toEqual([['sol'], ['luna']]);
  });

  it('appear soon if the response for earlier visits never arrives', async () => {
    await startDownload({ body: {}, times: 1 });
    TestBed.inject(EventDataService).set([visit('luna', '2027-01-29')]);
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Luna: null']);
  });

  it('keep their sales figures if an earlier download fails while a later one is running', async () => {
    await org.answer('home', { body: { sol: figures(9000) } });
    await week.reloadAccounts();
    await org.client.clearRequests();
    await org.client.steer({
      answers: [
        { match: 'home', hold: true, status: 500, times: 1 },
        { match: 'home', hold: true, body: { luna: figures(300) } },
      ],
    });
    const updates = [];
    for (const day of ['2027-01-28', '2027-01-27']) {
      TestBed.inject(EventDataService).set([visit('sol', day), visit('luna', '2027-01-29')]);
      updates.push(week.reloadAccounts());
      await vi.waitFor(async () =>
        expect(await org.client.requests()).toHaveLength(updates.length),
      );
    }
    await org.client.release();
    await Promise.all(updates);
    expect(volumes()).toEqual(['Bar Sol: 9000', 'Bar Luna: 300']);
  });

  it('include accounts that a colleague visits, but not accounts whose visit was annulled', async () => {
    const { userId } = TestBed.inject(UserDataService);
    TestBed.inject(EventDataService).set([
      { ...visit('sol', '2027-01-28'), OwnerId: userId, Velmo_fld_estado__c: EstadoVisita.NULA },
      { ...visit('luna', '2027-01-28'), OwnerId: 'colleague' },
    ]);
    await week.reloadAccounts();
    expect(week.listaSemana.map(({ name }) => name)).toEqual(['Bar Luna']);
  });

  it('have no sales figures if the org returns none', async () => {
    await org.answer('home', { body: {} });
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: null']);
  });

  it.each([
    ['home page', false, 1],
    ['home page when the user returns to it', true, 0],
  ])('tell the user once that figures are missing, on the %s', async (_, hasLeftPage, messages) => {
    vi.spyOn(TestBed.inject(PagesService), 'hasLeftPage', 'get').mockReturnValue(hasLeftPage);
    await org.answer('home', { status: 500 });
    await week.reloadAccounts();
    expect(org.shownMessages).toHaveLength(messages);

    vi.restoreAllMocks();
    for (const count of [1, 2]) {
      week.retryFailure();
      expect(week.retryCount()).toBe(count);
      await week.reloadAccounts();
      expect(org.shownMessages).toHaveLength(1);
    }

    await org.answer('home', { body: { sol: figures(9000) } });
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9000']);
    week.retryFailure();
    expect(week.retryCount()).toBe(2);
  });
});
