import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { PicklistsService } from '../../services/picklists.service';
import { ScreensService } from '../../services/screens.service';
import { WebviewService } from '../../services/webview.service';
import { AlertAnswersService } from './alert-answers.service';
import { Alertas2Component } from './alertas2.component';

describe('the list of alerts', () => {
  const answers = {
    done: signal<ReadonlySet<string>>(new Set()),
    alertaRevisada: vi.fn(({ Id }: { Id: string }) => answers.done.set(new Set([Id]))),
    posponer: vi.fn(() => Promise.resolve()),
  };
  beforeEach(() => {
    answers.done.set(new Set());
    TestBed.configureTestingModule({
      providers: [{ provide: AlertAnswersService, useValue: answers }],
    });
  });
  const org = useOrg();
  afterEach(() => vi.useRealTimers());

  async function open(pdv = '', user: (typeof demoUsers)[number] = demoUsers[0]) {
    await org.signIn(user);
    await org.download();
    await TestBed.inject(PicklistsService).download('Velmo_obj_alertas__c');
    const list = TestBed.createComponent(Alertas2Component);
    let badge = 0;
    list.componentInstance.total.subscribe((total) => (badge = total));
    list.componentRef.setInput('pdv', pdv);
    list.detectChanges();
    const screen = list.nativeElement as HTMLElement;
    const cards = () => [...screen.querySelectorAll<HTMLElement>('app-alert-card')];
    const tap = (text: string, within = screen) => {
      [...within.querySelectorAll<HTMLElement>('button, ion-button')]
        .find(({ textContent }) => textContent.trim() === text)!
        .click();
      list.detectChanges();
    };
    return {
      list,
      screen,
      cards,
      tap,
      badge: () => badge,
      total: () => Number(screen.querySelector('.bar b')!.textContent),
      search: (text: string) => {
        const field = screen.querySelector('input')!;
        field.value = text;
        field.dispatchEvent(new Event('input'));
        list.detectChanges();
      },
    };
  }

  it('keeps a card that is done in its place until the hand is away, and opens it when refused', async () => {
    const { list, screen, cards, tap, badge, total } = await open();
    tap('Acuerdos económicos');
    const [before, badgeBefore, [first, second]] = [total(), badge(), cards()];
    const hand = (type: string) => {
      screen.querySelector('.list')!.dispatchEvent(new Event(type));
      list.detectChanges();
    };
    vi.useFakeTimers();
    hand('touchstart');
    tap('Alerta Revisada', first);
    expect([total(), badge()]).toEqual([before - 1, badgeBefore - 1]);
    vi.advanceTimersByTime(60_000);
    list.detectChanges();
    expect(cards().slice(0, 2)).toEqual([first, second]);
    expect(first.querySelector('article')!.inert).toBe(true);

    hand('touchend');
    vi.advanceTimersByTime(3000);
    list.detectChanges();
    expect(cards()[0]).toBe(second);

    answers.done.set(new Set());
    list.detectChanges();
    expect(cards()[1]).toBe(second);
    expect([total(), badge()]).toEqual([before, badgeBefore]);
  });

  it('stays as it is when records are saved elsewhere', async () => {
    const { list, screen, cards, tap, search } = await open();
    tap('Acuerdos económicos');
    search('2');
    const before = cards();
    const store = TestBed.inject(AlertasDataService);
    store.noteUpdated(store.getAlertasCampanaSinRespuesta()[0], {
      Velmo_fld_alertaActiva__c: false,
    });
    list.detectChanges();
    expect(cards()).toEqual(before);
    expect(screen.querySelector('[aria-selected=true]')!.textContent.trim()).toBe(
      'Acuerdos económicos',
    );
  });

  it('shows the alerts of one point of sale, and counts them in all categories', async () => {
    const pdv = (await org.client.records('Velmo_obj_alertas__c')).find(
      (alert) => alert['Velmo_fld_tipo__c'] === '22',
    )!['Velmo_fld_pdv__c'] as string;
    const { cards, badge, total, screen } = await open(pdv);
    const own = TestBed.inject(AlertasDataService).getAlertasCampanaSinRespuestaByPdv(pdv);
    expect(badge()).toBe(own.length);
    expect(cards()).toHaveLength(total());
    expect(total()).toBeLessThan(badge());
    expect(new Set([...screen.querySelectorAll('.name')].map((one) => one.textContent)).size).toBe(
      1,
    );
  });

  it.each(demoUsers.slice(1))('shows $name openings alone', async (user) => {
    const { screen, cards, badge } = await open('', user);
    expect(screen.querySelectorAll('[role=tab]')).toHaveLength(1);
    expect(badge()).toBeGreaterThan(0);
    for (const card of cards()) expect(card.textContent).toContain('Apertura en la zona');
  });

  it('leads to the reports, the debts and the account', async () => {
    const openSafari = vi.spyOn(TestBed.inject(WebviewService), 'openSafari').mockResolvedValue();
    const openAccount = vi.spyOn(TestBed.inject(ScreensService), 'openAccount').mockReturnValue();
    const { tap, screen, list } = await open();
    expect(screen.textContent).not.toContain('Power BI');
    for (const category of ['Acuerdos económicos', 'Fidelización']) {
      tap(category);
      tap('Ir a informe de Power BI');
    }
    tap('Acuerdos económicos');
    tap('Ir a Exp. Morosidad');
    expect(openSafari.mock.calls.map(([url]) => url.split('/').at(-1))).toEqual([
      'powerBIaaee',
      'powerBIfidelizacion',
      'expMorosidad',
    ]);
    await list.whenStable();
    tap('Ir a Pol. Comerciales');
    expect(openAccount).toHaveBeenCalledTimes(1);
  });

  it('shows the former day again when the org refuses another', async () => {
    const { tap, screen, list, search } = await open();
    tap('Acuerdos económicos');
    search('Mesón El Granero');
    const days = () =>
      [...screen.querySelectorAll('app-date-input button')].map((one) => one.textContent.trim());
    const before = days();
    expect(before.some(Boolean)).toBe(true);
    tap('Borrar fecha');
    expect(answers.posponer).toHaveBeenCalledWith(expect.anything(), '');
    expect(days().some(Boolean)).toBe(false);
    await list.whenStable();
    list.detectChanges();
    expect(days()).toEqual(before);
  });
});
