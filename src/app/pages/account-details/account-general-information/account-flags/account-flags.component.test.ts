import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { button, componentsIn, tap, texts } from '../../../../../testing/screen';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import type { Account } from '../../../../models/account';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { Stores } from '../../../../services/screen/stores';
import { failedRequest } from '../../../../services/utils/messages';
import { AccountFlagsComponent } from './account-flags.component';

const virtual = 'Visita virtual';
const closing = 'Marcado para baja';
const bottles = 'Desarrollo de botella';
const from = 'Desarrollo de botella desde';
const until = 'Desarrollo de botella hasta';

describe('Account flags panel', () => {
  const org = useOrg();
  let accounts: AccountDataService;
  let panel: ComponentFixture<AccountFlagsComponent>;
  /** Points of sale without virtual visits. */
  let outlets: Account[];

  beforeEach(async () => {
    await limitTo(1000);
    await org.download();
    accounts = TestBed.inject(AccountDataService);
    outlets = accounts.getAccountsNoDis().filter((one) => !one.Velmo_fld_visitaVirtual__c);
  });

  function show(account: Account): void {
    panel ??= TestBed.createComponent(AccountFlagsComponent);
    panel.componentRef.setInput('account', account);
    panel.detectChanges();
  }
  afterEach(() => (panel = undefined!));

  function isOn(title: string): boolean {
    panel.detectChanges();
    return button(panel, title)!.ariaChecked === 'true';
  }
  const dates = () => componentsIn(panel, DateInputComponent);
  const sent = async () =>
    (await org.writes('PATCH')).map(({ url, body }) => [url.split('/').at(-1), body]);
  const limitTo = (numberOfOutlets: number) =>
    org.client.steer({
      records: {
        Velmo_cmt_visivirtual__mdt: [
          {
            Velmo_fld_fechaInicio__c: '2000-01-01',
            Velmo_fld_fechaFin__c: '2999-12-31',
            Velmo_fld_numeroDePdv__c: numberOfOutlets,
          },
        ],
      },
    });

  it.each([
    ['GCA', [virtual, closing, bottles], [closing]],
    ['GCC', [closing, bottles], [closing]],
    ['PRO QVR', [closing, bottles], [closing]],
  ])(
    'shows the flags for a %s user, with dates that only promoters can change',
    (profile, ofOutlet, ofDistributor) => {
      TestBed.inject(ProfileDataService).myProfile = profile;
      const titles = () => texts(panel, '[role=switch]');
      const mayChange = profile === 'PRO QVR';
      show(accounts.getAccountsDis()[0]);
      expect([titles(), dates()]).toEqual([ofDistributor, []]);

      const outlet = Object.assign(outlets[0], { KX_fld_desarrolloDesde__c: '2026-03-01' });
      show(outlet);
      expect(titles()).toEqual(ofOutlet);
      expect(dates().map((date) => date.title())).toEqual(mayChange ? [from, until] : []);
      expect((panel.nativeElement as HTMLElement).textContent).toContain(from);
      expect((panel.nativeElement as HTMLElement).textContent).toContain('01/03/2026');
    },
  );

  it('saves each change separately and immediately', async () => {
    TestBed.inject(ProfileDataService).myProfile = 'PRO QVR';
    const [outlet] = outlets;
    const { Id, KX_fld_desarrollo__c: developed } = outlet;
    show(outlet);
    tap(panel, bottles);
    expect(isOn(bottles)).toBe(!developed);
    dates()[1]['dateTimeChanged']('2026-03-01T10:00:00');
    await org.waitForMessages('Datos guardados correctamente', 'Datos guardados correctamente');
    expect(await sent()).toEqual([
      [Id, { KX_fld_desarrollo__c: !developed }],
      [Id, { KX_fld_desarrolloHasta__c: '2026-03-01' }],
    ]);
    expect(outlet).toMatchObject({
      KX_fld_desarrollo__c: !developed,
      KX_fld_desarrolloHasta__c: '2026-03-01',
    });
  });

  const virtualFailure = 'Error al modificar la visita virtual';
  const otherFailure = failedRequest('guardar los datos de la cuenta');
  it.each([
    [closing, 'PATCH', 'refused by status', otherFailure],
    [virtual, 'PATCH', 'cut off', virtualFailure],
    [virtual, 'visivirtual', 'unreadable', virtualFailure],
  ] as const)(
    'switches "%s" back if saving fails (%s: %s)',
    async (title, request, how, message) => {
      await org.answer(request, failures[how]);
      show(outlets[0]);
      tap(panel, title);
      expect(isOn(title)).toBe(true);
      await org.waitForMessages(message);
      expect(isOn(title)).toBe(false);

      await org.client.steer({ answers: [] });
      tap(panel, title);
      await org.waitForMessages(message, expect.stringContaining('correctamente'));
      expect(isOn(title)).toBe(true);
    },
  );

  it('restores the previous date if saving fails', async () => {
    TestBed.inject(ProfileDataService).myProfile = 'PRO QVR';
    await org.answer('PATCH', failures['cut off']);
    show(Object.assign(outlets[0], { KX_fld_desarrolloDesde__c: '2026-03-01' }));
    dates()[0]['dateTimeChanged']('2026-04-01T10:00:00');
    panel.detectChanges();
    await org.waitForMessages(otherFailure);
    panel.detectChanges();
    expect(dates()[0].data()).toBe('2026-03-01');
  });

  it('allows virtual visits only for as many points of sale as the org permits', async () => {
    const [last, tooMany] = outlets;
    const most = accounts.obtenerNumeroDeCuentasConVisitaVirtual() + 1;
    const saved = 'Visita virtual guardada correctamente';
    const refused = `Aviso: Se ha superado el máximo de puntos de venta para realizar visitas virtuales: ${most}`;
    await limitTo(most);
    // The limit also counts a change that is still being saved.
    show(last);
    tap(panel, virtual);
    show(tooMany);
    tap(panel, virtual);
    await vi.waitFor(() => expect([...org.shownMessages].sort()).toEqual([refused, saved]));
    expect(isOn(virtual)).toBe(false);
    expect(await sent()).toEqual([[last.Id, { Velmo_fld_visitaVirtual__c: true }]]);
    expect(accounts.getRecordsToSync()).toEqual([]);

    // Virtual visits can always be switched off, even above the limit.
    await limitTo(0);
    await org.client.clearRequests();
    show(last);
    tap(panel, virtual);
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(3));
    expect(isOn(virtual)).toBe(false);
    expect(await org.client.requests()).toHaveLength(1);
  });

  it('makes the sign-out wait until the changes are saved', async () => {
    show(outlets[0]);
    tap(panel, virtual);
    await TestBed.inject(Stores).saved();
    expect(await sent()).toEqual([[outlets[0].Id, { Velmo_fld_visitaVirtual__c: true }]]);
  });

  it('saves the last state if the user taps a switch several times', async () => {
    const [first, second] = outlets;
    const saved = 'Datos guardados correctamente';
    show(first);
    tap(panel, closing);
    tap(panel, closing);
    await org.waitForMessages(saved);
    expect(await sent()).toEqual([[first.Id, { KX_fld_bloqueado__c: false }]]);

    // Now the request has already been sent, and the user looks at another account in between.
    await org.answer('PATCH', { delay: 200 });
    tap(panel, closing);
    await vi.waitFor(async () => expect(await sent()).toHaveLength(2));
    show(second);
    expect(isOn(closing)).toBe(false);
    show(first);
    expect(isOn(closing)).toBe(true);
    tap(panel, closing);
    await org.waitForMessages(saved, saved);
    expect(isOn(closing)).toBe(false);
    expect((await sent()).slice(1)).toEqual([
      [first.Id, { KX_fld_bloqueado__c: true }],
      [first.Id, { KX_fld_bloqueado__c: false }],
    ]);
  });
});
