import { TestBed } from '@angular/core/testing';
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

  it('all get new sales figures if the user plans a visit during their download', async () => {
    await org.answer('home', { body: { sol: figures(9000) } });
    await week.reloadAccounts();

    setDay('2027-01-29');
    await org.answer('home', { body: { sol: figures(9500), luna: figures(300) } });
    const downloads = [week.reloadAccounts(), week.reloadAccounts()];
    TestBed.inject(EventDataService).set([visit('sol', '2027-01-28'), visit('luna', '2027-01-29')]);
    await Promise.all([...downloads, week.reloadAccounts()]);
    expect(volumes()).toEqual(['Bar Sol: 9500', 'Bar Luna: 300']);
    expect(await org.client.requests()).toHaveLength(3);
  });

  it.each([
    ['that succeeds', { body: { sol: figures(9500) } }, 'Bar Sol: 9500', 0],
    ['that fails', { status: 500 }, 'Bar Sol: null', 1],
  ])(
    "ignore yesterday's figures if they arrive after a download of today %s",
    async (_, answer, volume, retries) => {
      await org.answer('home', { body: { sol: figures(9000) }, delay: 500 });
      const earlierDownload = week.reloadAccounts();
      await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
      setDay('2027-01-29');
      await org.answer('home', answer);
      await week.reloadAccounts();
      await earlierDownload;
      expect(volumes()).toEqual([volume]);
      week.retryFailure();
      expect(week.retryCount()).toBe(retries);
    },
  );

  it('get their sales figures only once if the visits change during the download and the page is hidden', async () => {
    await org.answer('home', { body: { sol: figures(9000) }, delay: 200 });
    const download = week.reloadAccounts();
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
    TestBed.inject(EventDataService).set([visit('sol', '2027-01-29')]);
    await download;
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9000']);
    expect(week.listaSemana[0].fecha).toBe('2027-01-29');
    expect(await org.client.requests()).toHaveLength(1);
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
