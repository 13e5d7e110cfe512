/*
 * Runs the alert list on what a demo user has downloaded from a test org, and checks what is on
 * the screen. `open` signs in, loads the data and renders the list, and gives the tests functions
 * that read the current cards and two counts: `badge` is the last number emitted for all
 * categories, `total` the number shown for the chosen category and search. Several tests change
 * data through a tap or a store and compare the screen before and after. Answers of the org arrive
 * later, so tests that depend on them wait and then call `detectChanges` again.
 */
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../../org/data/organisation';
import { useOrg } from '../../../../testing/org';
import { componentsIn, tap, texts, typeInto } from '../../../../testing/screen';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { WebviewService } from '../../../services/screen/webview.service';
import { DateInputComponent } from '../../basics/inputs/date-input/date-input.component';
import { Alertas2Component } from './alertas2.component';

describe('Alert list', () => {
  const org = useOrg();
  afterEach(() => vi.useRealTimers());

  // Everything is downloaded before the component is created, because it reads the profile and the
  // record types once, while its fields are initialised.
  async function open(pdv = '', user: (typeof demoUsers)[number] = demoUsers[0]) {
    await org.signIn(user);
    await org.download();
    await TestBed.inject(PicklistsService).download('Velmo_obj_alertas__c');
    const list = TestBed.createComponent(Alertas2Component);
    let badge = 0;
    // Subscribed before the first `detectChanges`, because an output doesn't repeat earlier values
    // to a late subscriber.
    list.componentInstance.total.subscribe((total) => (badge = total));
    list.componentRef.setInput('pdv', pdv);
    list.detectChanges();
    const screen = list.nativeElement as HTMLElement;
    const cards = () => [...screen.querySelectorAll<HTMLElement>('app-alert-card')];
    return {
      list,
      screen,
      cards,
      // A function, because the variable changes with each emission; the plain value would stay as
      // it was when `open` returned.
      badge: () => badge,
      total: () => Number(screen.querySelector('.bar b')!.textContent),
    };
  }

  it('keeps the card of a closed alert until the org has accepted the answer and the user is not touching the list', async () => {
    const { list, screen, cards, badge, total } = await open();
    tap(screen, 'Acuerdos económicos');
    const [initialTotal, initialBadge, [first, second]] = [total(), badge(), cards()];
    const touch = (type: string) => {
      screen.querySelector('.list')!.dispatchEvent(new Event(type));
      list.detectChanges();
    };
    const isLeaving = () => first.classList.contains('leaving');
    // Only the first change is rejected, so the second tap on the same button succeeds.
    await org.answer('PATCH', { status: 400, times: 1 });
    tap(first, 'Alerta Revisada');
    // Both counts leave out the alert at once, before the org has answered. The card isn't leaving
    // yet, because `isLeaving` looks at the active field of the alert and not at the pending
    // answer.
    expect([total(), badge()]).toEqual([initialTotal - 1, initialBadge - 1]);
    expect(first.querySelector('article')!.inert).toBe(true);
    expect(isLeaving()).toBe(false);
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    await org.waitForResponses();
    list.detectChanges();
    expect([total(), badge()]).toEqual([initialTotal, initialBadge]);
    expect(first.querySelector('article')!.inert).toBe(false);

    // The finger is down while the org accepts the answer, so the card may leave only after
    // `touchend`.
    touch('touchstart');
    tap(first, 'Alerta Revisada');
    await org.waitForResponses();
    list.detectChanges();
    expect(isLeaving()).toBe(false);
    touch('touchend');
    expect(isLeaving()).toBe(true);
    expect(cards().slice(0, 2)).toEqual([first, second]);
    // The row is removed when the animation ends, which the test triggers by hand. The counts then
    // stay the same, because they had already left the alert out.
    first.dispatchEvent(new Event('animationend'));
    list.detectChanges();
    expect(cards()[0]).toBe(second);
    expect([total(), badge()]).toEqual([initialTotal - 1, initialBadge - 1]);
  });

  it('marks an alert as done if the user closes the alert on another page, and keeps its card in place', async () => {
    const { list, screen, cards, total } = await open();
    tap(screen, 'Acuerdos económicos');
    typeInto(screen, '2');
    const [initialCards, initialTotal] = [cards(), total()];
    const store = TestBed.inject(AlertasDataService);
    const { Id } = store
      .getAlertasCampanaSinRespuesta()
      .find(({ RecordType }) => RecordType.DeveloperName === 'Velmo_rt_aaee')!;
    // Changes the store without a tap in this list. The rows are read again only when `pdv`
    // changes, so the card stays, and `!index` expects just the first one to be inert: true,
    // false, false for three cards.
    store.noteUpdated(store.find(Id)!, { Velmo_fld_alertaActiva__c: false });
    list.detectChanges();
    expect(cards()).toEqual(initialCards);
    expect(cards().map((card) => card.querySelector('article')!.inert)).toEqual(
      initialCards.map((_, index) => !index),
    );
    expect(total()).toBe(initialTotal - 1);
    expect(screen.querySelector('[aria-selected=true]')!.textContent.trim()).toBe(
      'Acuerdos económicos',
    );
  });

  it('shows only the alerts of the given point of sale, and emits the total number of its alerts in all categories', async () => {
    const pdv = (await org.client.records('Velmo_obj_alertas__c')).find(
      (alert) => alert['Velmo_fld_tipo__c'] === '22',
    )!['Velmo_fld_pdv__c'] as string;
    const { cards, badge, total, screen } = await open(pdv);
    const outletAlerts = TestBed.inject(AlertasDataService).getAlertasCampanaSinRespuestaByPdv(pdv);
    expect(badge()).toBe(outletAlerts.length);
    expect(cards()).toHaveLength(total());
    // Holds only if this point of sale also has alerts outside the selected category.
    expect(total()).toBeLessThan(badge());
    expect(new Set(texts(screen, '.name')).size).toBe(1);
  });

  it('shows the preferred distributor of the point of sale', async () => {
    const { list, screen, cards } = await open();
    tap(screen, 'Fidelización');
    const relations = TestBed.inject(DistribuidorPreferenteDataService);
    const [outlet] = TestBed.inject(AccountDataService)
      .getAccounts()
      .filter(({ Name }) => Name === texts(screen, '.name')[0]);
    // The preferred one stands in the middle, so taking the first or the last relation would fail.
    relations.set(
      ['Norte', 'Sur', 'Tajo'].map((KX_fld_nombreDistribuidor__c) => ({
        KX_fld_nombreDistribuidor__c,
        KX_fld_pdv__c: outlet.Id,
        KX_fld_preferente__c: KX_fld_nombreDistribuidor__c === 'Sur',
      })),
    );
    list.detectChanges();
    expect(texts(cards()[0], '.distributor dd')).toEqual(['Sur']);
  });

  it.each(demoUsers.slice(1))(
    'shows only alerts about new points of sale to $name',
    async (user) => {
      const { screen, cards, badge } = await open('', user);
      expect(screen.querySelectorAll('[role=tab]')).toHaveLength(0);
      // Without this, the loop below would pass for a list with no alerts.
      expect(badge()).toBeGreaterThan(0);
      for (const card of cards()) expect(card.textContent).toContain('Apertura en la zona');
    },
  );

  it('has buttons that open the Power BI reports, the website about unpaid debts, and the page of the account', async () => {
    const openSafari = vi
      .spyOn(TestBed.inject(WebviewService), 'openSafari')
      .mockResolvedValue(true);
    const openAccount = vi.spyOn(TestBed.inject(ScreensService), 'openAccount').mockReturnValue();
    const { screen } = await open();
    expect(screen.textContent).not.toContain('Power BI');
    for (const category of ['Acuerdos económicos', 'Fidelización']) {
      tap(screen, category);
      tap(screen, 'Ir a informe de Power BI');
    }
    tap(screen, 'Acuerdos económicos');
    tap(screen, 'Ir a Exp. Morosidad');
    const openedLinks = () => openSafari.mock.calls.map(([url]) => url.split('/').at(-1));
    // `openPower` awaits a download check before it opens the link, so the calls come after the
    // taps.
    await vi.waitFor(() =>
      expect(openedLinks()).toEqual(['powerBIaaee', 'powerBIfidelizacion', 'expMorosidad']),
    );
    await org.waitForResponses();
    tap(screen, 'Ir a Pol. Comerciales');
    expect(openAccount).toHaveBeenCalledTimes(1);
  });

  it('updates the first day to which alerts can be postponed if the tablet wakes up on another day', async () => {
    const { screen, list } = await open();
    tap(screen, 'Acuerdos económicos');
    // Only `Date` is faked, so real timers keep running. The clock changes after `open`, so the
    // list was first rendered with the real day.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2030-01-01T08:00') });
    document.dispatchEvent(new Event('visibilitychange'));
    list.detectChanges();
    expect(componentsIn(list, DateInputComponent)[0].min()).toBe('2030-01-01');
  });

  it('shows the day of a postponed alert again if the user deletes the day, but the org rejects the change', async () => {
    const { screen, list } = await open();
    tap(screen, 'Acuerdos económicos');
    typeInto(screen, 'Mesón El Granero');
    const days = () => texts(screen, 'app-date-input button');
    const initialDays = days();
    // Makes sure that a day is shown at first; otherwise the check after the tap would prove
    // nothing.
    expect(initialDays.some(Boolean)).toBe(true);
    await org.answer('PATCH', { status: 400 });
    tap(screen, 'Borrar fecha');
    expect(days().some(Boolean)).toBe(false);
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(1));
    await org.waitForResponses();
    list.detectChanges();
    expect(days()).toEqual(initialDays);
  });
});
