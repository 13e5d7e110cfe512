/*
 * Tests the volumes tab of a point of sale against a simulated org: its buttons, the selection of
 * tabs, the potential medal, and the download of the profit and loss. Each test gets a downloaded
 * account and its own details service, then renders the tab with `open`. The tests change that
 * service's signals directly to move between pages or to prepare a state, and read the result from
 * the screen. Several tests delay or break a response to check what happens when answers come late
 * or not at all.
 */
import { Component, input } from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { render, tap, texts } from '../../../../testing/screen';
import type { Choice } from '../../../components/accounts/select-accounts/select-accounts.page';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EnlaceDataService } from '../../../services/data/enlace-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { WebviewService } from '../../../services/screen/webview.service';
import { AccountDetailsService, VolumePage } from '../account-details.service';
import { AccountVolumesComponent } from './account-volumes.component';
import { volumePages } from './volume-tabs';

/**
 * Shows the account's name, so that a test can tell that the tab has passed its account to the
 * page.
 */
@Component({ template: 'Página de {{ account()?.Name }}' })
class PlaceholderPage {
  readonly account = input<Account>();
}

describe('Volumes tab of a point of sale', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [AccountDetailsService] }));
  const org = useOrg();
  let details: AccountDetailsService;
  let outlet: Account;
  let tab: ComponentFixture<AccountVolumesComponent>;

  // The download has to end first, because the account for the tests is picked from the downloaded
  // data.
  beforeEach(async () => {
    await org.download();
    details = TestBed.inject(AccountDetailsService);
    const accounts = TestBed.inject(AccountDataService);
    outlet = accounts.getAccountsNoDis().find((account) => !account.KX_fld_bloqueado__c)!;
  });

  /**
   * Original pages of the tab. These tests replace them with a placeholder, because the pages have their own
   * tests. Only the profit and loss is shown, because this tab contains the fields that filter it.
   */
  const originalPages = { ...volumePages };
  // `volumePages` is a shared object, so its loaders are replaced before a test renders the tab
  // and put back after each test. `Object.keys` returns texts, which have to become numbers to be
  // compared with `VolumePage`.
  beforeEach(() => {
    for (const page of Object.keys(originalPages).map(Number))
      if (page !== VolumePage.ProfitAndLoss)
        volumePages[page as VolumePage] = () => Promise.resolve(PlaceholderPage);
  });
  afterEach(() => void Object.assign(volumePages, originalPages));

  // Sets the profile before rendering, so that the component already finds it when it is created.
  function open(profile = 'GCA'): void {
    TestBed.inject(ProfileDataService).myProfile = profile;
    tab = render(AccountVolumesComponent, { account: outlet });
  }

  it.each([
    ['GCA', ['Calcular OPB Potencial']],
    ['GCC', []],
  ])('shows a %s user these buttons above the potential volumes: %j', async (profile, buttons) => {
    open(profile);
    tap(tab, 'Potencial');
    await tab.whenStable();
    expect(texts(tab, 'ion-button')).toEqual(buttons);
  });

  it('selects the profit and loss immediately, and downloads it only once for an impatient user', async () => {
    // The delay keeps the first download running while the user taps the tab a second time.
    await org.answer('getPylDataTable', { delay: 300 });
    open();
    tap(tab, 'P&L');
    // Renders once without waiting for the download, because the tab has to be selected before any
    // data arrives.
    tab.detectChanges();
    expect(texts(tab, '[aria-selected=true]')).toEqual(['P&L']);
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    expect(texts(tab, 'page-account-pyl p, tbody')).toEqual(['Mes Cerrado: –', '']);
    tap(tab, 'P&L');
    await waitForFigures();
    const downloads = (await org.client.requests()).filter(({ url }) => url.includes('getPyl'));
    expect(downloads).toHaveLength(1);
    expect(org.shownMessages).toEqual([]);
  });

  it('passes the customer code to the external pages about trade conditions', async () => {
    // The replaced method only records its calls, so no browser opens during the test.
    const browser = vi.spyOn(TestBed.inject(WebviewService), 'openWebViewWithParams');
    browser.mockResolvedValue();
    const links = TestBed.inject(EnlaceDataService);
    links.setEnlaces([
      { Name: 'mostrarAAEE', URL__c: 'https://aaee.example', Activo__c: true },
      { Name: 'workflow', URL__c: 'https://wf.example', Activo__c: false },
    ]);
    open();
    tap(tab, 'Condiciones Comerciales');
    await tab.whenStable();
    tap(tab, 'Ver AAEE');
    tap(tab, 'WF AAEE');
    await vi.waitFor(() => expect(browser).toHaveBeenCalledTimes(2));
    // Both pages get the same customer code, but under different parameter names: `bp` and `pdv`.
    expect(browser.mock.calls).toEqual([
      ['https://aaee.example', [{ name: 'bp', value: outlet.KX_fld_id__c }]],
      ['', [{ name: 'pdv', value: outlet.KX_fld_id__c }]],
    ]);
  });

  describe('potential medal', () => {
    const waitForMedal = (medal: string) =>
      vi.waitFor(() => expect(texts(tab, 'output b')).toEqual([medal]));
    // The first record has no point of sale, and the second has a different medal in
    // `KX_fld_opb__c`. A medal read from the wrong record or field would therefore show up as "O"
    // or "P" instead of the passed one.
    const storeMedal = (medal: string | null) =>
      org.client.steer({
        records: {
          KX_obj_segmentacion__c: [
            { KX_fld_pdv__c: null, Velmo_fld_opbPotencial__c: 'O' },
            { KX_fld_pdv__c: outlet.Id, KX_fld_opb__c: 'P', Velmo_fld_opbPotencial__c: medal },
          ],
        },
      });

    it('shows the stored or the calculated medal, whichever is newer', async () => {
      await storeMedal('B');
      open();
      tap(tab, 'Potencial');
      await waitForMedal('Sin datos');
      await details.obtenerOpbVolumenPotencial(outlet.Id);
      await waitForMedal('B');

      // Starts again without a medal. The read of the stored "B" is now slowed down, so that the
      // calculation, which is started later, ends first with "O".
      details.datoOpb.set(null);
      await org.answer('Velmo_fld_opbPotencial__c', { delay: 300 });
      const request = details.obtenerOpbVolumenPotencial(outlet.Id);
      tap(tab, 'Calcular OPB Potencial');
      await waitForMedal('O');
      await request;
      // The slow read has ended by now. Its older "B" must not replace the calculated medal.
      await waitForMedal('O');
    });

    // The second case carries a medal "O" with an unexpected code: that medal must be ignored, and
    // no message appears.
    it.each([
      ['KO', { body: { codigoRespuesta: 'KO', mensaje: 'Faltan datos' } }, ['Aviso: Faltan datos']],
      ['another code', { body: { codigoRespuesta: 'PTE', opbPdv: 'O', mensaje: 'No' } }, []],
      ['cut off', failures['cut off'], ['Aviso: Problemas durante el calculo del OPB']],
    ])('stays unchanged if the calculation fails: %s', async (_, answer, messages) => {
      details.datoOpb.set('B');
      open();
      tap(tab, 'Potencial');
      await tab.whenStable();
      await org.answer('opbPotencialPdv', answer);
      tap(tab, 'Calcular OPB Potencial');
      // The logged error shows that the failure has been handled. Checking the medal earlier would
      // prove nothing, because "B" is on the screen from the start.
      await vi.waitFor(() => expect(console.error).toHaveBeenCalled());
      await org.waitForMessages(...messages);
      await waitForMedal('B');
    });
  });

  it('selects the tab that the current page belongs to', async () => {
    open('GCC');
    await tab.whenStable();
    expect(texts(tab, 'section')).toEqual([`Página de ${outlet.Name}`]);
    const selectedTabs = [];
    // Pages 4 and 5 have no tab of their own: they select the tabs of pages 2 and 1. Collecting
    // all selected tabs also reveals a page that selects none or several, because the list would
    // then have another length.
    for (const page of [0, 1, 2, 3, 4, 5]) {
      details.optVolume.set(page);
      await tab.whenStable();
      selectedTabs.push(...texts(tab, '[aria-selected=true]'));
    }
    expect(selectedTabs).toEqual([
      'Volumen PdV',
      'Potencial',
      'Condiciones Comerciales',
      'P&L',
      'Condiciones Comerciales',
      'Potencial',
    ]);
  });

  const waitForFigures = () =>
    vi.waitFor(() => expect(texts(tab, 'tbody').join()).toContain('Venta Bruta'));
  /** Opens the profit and loss again, and waits until its download has ended. */
  async function download(): Promise<void> {
    // Leaves the profit and loss first, so that the tap opens it anew. Clearing the requests makes
    // the count below cover only this download.
    details.optVolume.set(VolumePage.General);
    await tab.whenStable();
    await org.client.clearRequests();
    tap(tab, 'P&L');
    // Waits for the request before waiting for the indicator to close. Otherwise, the count of 0
    // from before the download could pass for its end.
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
    await vi.waitFor(() => expect(org.openIndicators).toBe(0));
    await tab.whenStable();
  }
  const row = (Origen: string | null, distribuidor: string) => ({ Origen, distribuidor });

  it('shows the profit and loss for all origins of the point of sale, or only for those that the user selects', async () => {
    // Origin "10" occurs twice and keeps the name of its first row, and the row without an origin
    // gives no choice. Four rows therefore lead to two origins, named like "Norte_10".
    const dataRow = [
      row('10', 'Norte'),
      row('20', 'Ebro'),
      row('10', 'Norte, S.A.'),
      row(null, 'Sur'),
    ];
    await org.answer('getPylDataTable', { body: { codigoRespuesta: '200', dataRow } });
    open();
    // Sets another table than the first, to check that a new download returns to "1".
    details.tablePLY.set('2');
    await download();
    expect(details.salidaPYL()).toEqual({ listaElementPYL: dataRow });
    expect(details.tablePLY()).toBe('1');
    const origins = [
      { id: '10', name: 'Norte_10', selected: false },
      { id: '20', name: 'Ebro_20', selected: false },
    ];
    expect(details.disSelected()).toEqual(origins);

    const selection: Choice[] = [origins[0], { ...origins[1], selected: true }];
    const picker = vi.spyOn(TestBed.inject(NotificationsService), 'openModal');
    // The first time, the picker returns a selection. The second time it returns undefined, as if
    // closed without a choice, and the earlier selection has to stay.
    picker.mockResolvedValueOnce(selection as never).mockResolvedValueOnce(undefined);
    for (const time of [1, 2]) {
      tap(tab, 'Seleccionar Origen');
      await vi.waitFor(() => expect(picker).toHaveBeenCalledTimes(time));
      await tab.whenStable();
      expect(details.disSelected()).toEqual(selection);
    }
  });

  it.each([
    ['rejected', { body: { codigoRespuesta: '404', descripError: 'Sin datos' } }, 'Sin datos'],
    ['cut off', failures['cut off'], 'Problemas durante la descarga de datos de P&L'],
  ])('keeps the shown profit and loss if a new download fails: %s', async (_, answer, message) => {
    open();
    await org.answer('getPylDataTable', answer);
    await download();
    expect(texts(tab, 'tbody').join()).toContain('No se han podido descargar los datos de P&L.');

    // Removes the prepared failure, so that the retry gets the normal answer of the simulated org.
    await org.client.steer({ answers: [] });
    tap(tab, 'Volver a intentarlo');
    await waitForFigures();
    const shownData = () => [texts(tab, 'tbody'), details.disSelected()];
    const previousData = shownData();

    // Now the download fails while figures are on the screen. Unlike after the first failure,
    // these have to stay.
    await org.answer('getPylDataTable', answer);
    await download();
    expect(shownData()).toEqual(previousData);
    // One message for each of the two failed downloads. The successful retry between them adds
    // none.
    await org.waitForMessages(`Aviso: ${message}`, `Aviso: ${message}`);
  });

  it.each([
    ['arrives', {}],
    ['fails to load', failures['refused by status']],
  ])('stays on the page that the user opens before the profit and loss %s', async (_, response) => {
    await org.answer('getPylDataTable', { delay: 200, ...response });
    open();
    tap(tab, 'P&L');
    // The request has to be on its way before the user leaves the page, otherwise no late response
    // would be tested.
    await vi.waitFor(async () =>
      expect((await org.client.requests()).at(-1)!.url).toContain('getPylDataTable'),
    );
    tap(tab, 'Potencial');
    // Lets the late response arrive before checking. Neither its data nor its failure may then
    // change the page or show a message.
    await org.waitForResponses();
    expect(details.optVolume()).toBe(VolumePage.Potential);
    expect(org.shownMessages).toEqual([]);
  });
});
