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

  it('get new sales figures from the org on each new day', async () => {
    const figures = (litres: number) => ({ acumuladoAcVentaAnioActual: litres });
    await org.answer('home', { body: { sol: figures(9000) } });
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9000']);

    setDay('2027-02-01');
    await org.answer('home', { body: { sol: figures(700), luna: figures(300) } });
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 700', 'Bar Luna: 300']);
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

  it('are downloaded again when the user returns, if their download has failed while another page was open', async () => {
    vi.spyOn(TestBed.inject(PagesService), 'hasLeftPage', 'get').mockReturnValueOnce(true);
    await org.answer('home', { status: 500 });
    await week.reloadAccounts();
    await org.answer('home', { body: { sol: { acumuladoAcVentaAnioActual: 9000 } } });
    week.retryUnseenFailure();
    expect(week.retryCount()).toBe(1);
    await week.reloadAccounts();
    expect(volumes()).toEqual(['Bar Sol: 9000']);
  });
});
