/*
 * Runs the account flags panel against a simulated org and checks who sees which flag, and how
 * changes are saved, undone and limited. Before each test the org gets a high limit of virtual
 * visits and its data is downloaded. The tests then put an account into one shared panel, tap its
 * switches or change its dates, and compare the state shown with the PATCH requests that reached
 * the org.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { button, componentsIn, tap, texts } from '../../../../../testing/screen';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import type { Account } from '../../../../models/account';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { Stores } from '../../../../services/screen/stores';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { AccountFlagsComponent } from './account-flags.component';

/**
 * The tests find the switches by these titles, so they must match the titles in the component
 * exactly.
 */
const virtualVisits = 'Visita virtual';
const markedForClosure = 'Marcado para baja';
const bottleDevelopment = 'Desarrollo de botella';
const developmentStart = 'Desarrollo de botella desde';
const developmentEnd = 'Desarrollo de botella hasta';

describe('Account flags panel', () => {
  const org = useOrg();
  let accounts: AccountDataService;
  let panel: ComponentFixture<AccountFlagsComponent>;
  /** Points of sale whose flag "virtual visits" is off. */
  let outlets: Account[];

  beforeEach(async () => {
    // A high limit keeps the maximum from interfering with tests about other things. The test of
    // the limit lowers it itself.
    await limitTo(1000);
    await org.download();
    accounts = TestBed.inject(AccountDataService);
    outlets = accounts.getAccountsNoDis().filter((account) => !account.Velmo_fld_visitaVirtual__c);
  });

  function show(account: Account): void {
    // The panel is created once per test and then only gets another account, so calling this again
    // checks that a live panel follows a change of its input. The input is required, so it must be
    // set before the first change detection.
    panel ??= TestBed.createComponent(AccountFlagsComponent);
    panel.componentRef.setInput('account', account);
    panel.detectChanges();
  }
  // TestBed destroys its fixtures after each test. If the variable kept the old one, the next test
  // would reuse a destroyed panel.
  afterEach(() => (panel = undefined!));

  function isOn(title: string): boolean {
    panel.detectChanges();
    return button(panel, title)!.ariaChecked === 'true';
  }
  const dates = () => componentsIn(panel, DateInputComponent);
  // Reduces each PATCH to the record ID, which is the last part of the URL, and the fields sent.
  const sentChanges = async () =>
    (await org.writes('PATCH')).map(({ url, body }) => [url.split('/').at(-1), body]);
  // The period from 2000 to 2999 keeps the limit in force on whatever day the tests run.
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
    ['GCA', [virtualVisits, markedForClosure, bottleDevelopment], [markedForClosure]],
    ['GCC', [markedForClosure, bottleDevelopment], [markedForClosure]],
    ['PRO QVR', [markedForClosure, bottleDevelopment], [markedForClosure]],
  ])(
    'shows a %s user only the flags for their profile, and lets only promoters change the dates of the bottle development',
    (profile, outletFlags, distributorFlags) => {
      // The profile must be set before the panel is created, because the component reads only
      // once, on creation, whether the user is a promoter.
      TestBed.inject(ProfileDataService).myProfile = profile;
      const titles = () => texts(panel, '[role=switch]');
      const canChangeDates = profile === 'PRO QVR';
      show(accounts.getAccountsDis()[0]);
      expect([titles(), dates()]).toEqual([distributorFlags, []]);

      // Gives the outlet a start date, so that there is a date to look for in the text below.
      const outlet = Object.assign(outlets[0], { KX_fld_desarrolloDesde__c: '2026-03-01' });
      show(outlet);
      expect(titles()).toEqual(outletFlags);
      expect(dates().map((date) => date.title())).toEqual(
        canChangeDates ? [developmentStart, developmentEnd] : [],
      );
      // Users who can't change the dates must still be able to read them: 2026-03-01 is shown as
      // 01/03/2026.
      expect((panel.nativeElement as HTMLElement).textContent).toContain(developmentStart);
      expect((panel.nativeElement as HTMLElement).textContent).toContain('01/03/2026');
    },
  );

  it('saves each changed flag or date immediately, in a separate request', async () => {
    TestBed.inject(ProfileDataService).myProfile = 'PRO QVR';
    const [outlet] = outlets;
    const { Id, KX_fld_desarrollo__c: developed } = outlet;
    show(outlet);
    tap(panel, bottleDevelopment);
    expect(isOn(bottleDevelopment)).toBe(!developed);
    // The handler is called directly, with a time in the value. Only the date part may reach the
    // org.
    dates()[1]['dateTimeChanged']('2026-03-01T10:00:00');
    await org.waitForMessages('Datos guardados correctamente', 'Datos guardados correctamente');
    expect(await sentChanges()).toEqual([
      [Id, { KX_fld_desarrollo__c: !developed }],
      [Id, { KX_fld_desarrolloHasta__c: '2026-03-01' }],
    ]);
    // The account object in memory must have the new values too, not just the org.
    expect(outlet).toMatchObject({
      KX_fld_desarrollo__c: !developed,
      KX_fld_desarrolloHasta__c: '2026-03-01',
    });
  });

  const virtualFailure = 'Error al modificar la visita virtual';
  const otherFailure = failedRequestMessage('guardar los datos de la cuenta');
  // The third row breaks the request for the limit instead of the PATCH: the flag must also go
  // back if the maximum can't be read.
  it.each([
    [markedForClosure, 'PATCH', 'refused by status', otherFailure],
    [virtualVisits, 'PATCH', 'cut off', virtualFailure],
    [virtualVisits, 'visivirtual', 'unreadable', virtualFailure],
  ] as const)(
    'switches "%s" back if saving fails (request: %s, failure: %s)',
    async (title, request, failure, message) => {
      await org.answer(request, failures[failure]);
      show(outlets[0]);
      tap(panel, title);
      // The switch changes at once, before the failure arrives. Without this check, a switch that
      // never moved would pass the test.
      expect(isOn(title)).toBe(true);
      await org.waitForMessages(message);
      expect(isOn(title)).toBe(false);

      // With the prepared failure removed, the same tap must succeed, so a failed save must not
      // block later ones.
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
    // Outlets that already have the flag, plus one. With 10 outlets of which 7 have it off, this
    // is 10 - 7 + 1 = 4, which leaves room for exactly one more.
    const maxOutlets = accounts.getAccountsNoDis().length - outlets.length + 1;
    // Makes sure that at least one outlet has the flag already, so that the test also covers
    // counting existing flags.
    expect(maxOutlets).toBeGreaterThan(1);
    const savedMessage = 'Visita virtual guardada correctamente';
    const limitMessage = `Aviso: Se ha superado el máximo de puntos de venta para realizar visitas virtuales: ${maxOutlets}`;
    await limitTo(maxOutlets);
    // The first point of sale uses up the limit of virtual visits, even while its flag is still being saved.
    // The flag of the second one therefore can't be switched on.
    show(last);
    tap(panel, virtualVisits);
    show(tooMany);
    tap(panel, virtualVisits);
    // The messages are sorted because the refusal can appear before or after the confirmation of
    // the save.
    await vi.waitFor(() =>
      expect([...org.shownMessages].sort()).toEqual([limitMessage, savedMessage]),
    );
    expect(isOn(virtualVisits)).toBe(false);
    expect(await sentChanges()).toEqual([[last.Id, { Velmo_fld_visitaVirtual__c: true }]]);
    // Neither the saved change nor the refused one may be left waiting for a later sync.
    expect(accounts.getRecordsToSync()).toEqual([]);

    // The flag "virtual visits" can always be switched off, even if more points of sale have it than the org
    // permits.
    await limitTo(0);
    await org.client.clearRequests();
    show(last);
    tap(panel, virtualVisits);
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(3));
    expect(isOn(virtualVisits)).toBe(false);
    // The only request is the save itself: switching off doesn't need to read the limit.
    expect(await org.client.requests()).toHaveLength(1);
  });

  it('makes the sign-out wait until the changes are saved', async () => {
    show(outlets[0]);
    tap(panel, virtualVisits);
    // There is no wait for a message here, so the request can only be complete because this call
    // waited for it.
    await TestBed.inject(Stores).waitForSaves();
    expect(await sentChanges()).toEqual([[outlets[0].Id, { Velmo_fld_visitaVirtual__c: true }]]);
  });

  it('saves the final state if the user taps a switch several times', async () => {
    const [first, second] = outlets;
    const savedMessage = 'Datos guardados correctamente';
    show(first);
    tap(panel, markedForClosure);
    tap(panel, markedForClosure);
    await org.waitForMessages(savedMessage);
    // Off, on and off again leads to a single request with the last state, even though that equals
    // the initial one.
    expect(await sentChanges()).toEqual([[first.Id, { KX_fld_bloqueado__c: false }]]);

    // This time, the user taps the switch again only after the first request was sent, and looks at another
    // account in between.
    await org.answer('PATCH', { delay: 200 });
    // The delayed answer keeps this save open while the steps below switch accounts and tap again.
    tap(panel, markedForClosure);
    await vi.waitFor(async () => expect(await sentChanges()).toHaveLength(2));
    show(second);
    // A change being saved belongs to its account and must not show up on another one.
    expect(isOn(markedForClosure)).toBe(false);
    show(first);
    expect(isOn(markedForClosure)).toBe(true);
    tap(panel, markedForClosure);
    await org.waitForMessages(savedMessage, savedMessage);
    expect(isOn(markedForClosure)).toBe(false);
    // Skips the request from the first half of the test. The tap made during the save is sent as a
    // second request, after the first.
    expect((await sentChanges()).slice(1)).toEqual([
      [first.Id, { KX_fld_bloqueado__c: true }],
      [first.Id, { KX_fld_bloqueado__c: false }],
    ]);
  });
});
