/*
 * Checks the sales report page together with the state it shares with its neighbours through
 * `AccountDetailsService`. The page reports its result by setting `volcar`, `informeVentas` and
 * `optVolume` there, so the tests read these instead of rendering the page that follows. Each test
 * starts with the report as the selected page, which makes any navigation visible as a change of
 * `optVolume`.
 */
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { render, tap, texts } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountDetailsService, VolumePage } from '../../account-details.service';
import { AccountVolumesPotencialInformePage } from './account-volumes-potencial-informe.page';

describe('Sales report page', () => {
  // Has to be registered before the hooks that inject services, because the testing module can't
  // be configured any more once its injector exists.
  beforeEach(() => TestBed.configureTestingModule({ providers: [AccountDetailsService] }));
  const org = useOrg();
  let details: AccountDetailsService;
  beforeEach(async () => {
    await org.download();
    details = TestBed.inject(AccountDetailsService);
    details.optVolume.set(VolumePage.SalesReport);
  });

  function show() {
    const page = render(AccountVolumesPotencialInformePage, {
      account: new Account({ KX_fld_id__c: '500001' }),
    });
    const screen = page.nativeElement as HTMLElement;
    return {
      leave: () => page.destroy(),
      screen,
      // Replaces every kind of white space, including non-breaking spaces, with a plain space, so
      // that the amounts can be compared.
      rows: () =>
        [...screen.querySelectorAll('tbody tr')].map((row) =>
          texts(row, 'td').map((text) => text.replace(/\s/g, ' ')),
        ),
    };
  }

  it('shows the sales in litres, and imports them as potential volumes only after the user has confirmed this', async () => {
    const report = show();
    await vi.waitFor(() => expect(report.rows().length).toBeGreaterThan(1));
    expect(report.rows()[0]).toEqual([
      ...['Facturado por Distribuidor', 'Barril', 'Lager', 'Korvane Clásica', 'Barril 30 L'],
      expect.stringMatching(/^\d \d{3},\d\d$/),
    ]);
    // The material of this line is not found in the hierarchy, so all four levels show a dash, but
    // the litres are still listed.
    expect(report.rows().at(-1)).toEqual([
      ...['Facturado por Distribuidor', '–', '–', '–', '–'],
      '24,00',
    ]);

    // The import overwrites volumes, so the question has to recommend the button that keeps them.
    const confirmLoss = vi.spyOn(TestBed.inject(NotificationsService), 'confirmLoss');
    // Only the first question is answered with no. The spy passes the second one on to the real
    // method.
    confirmLoss.mockResolvedValueOnce(false);
    tap(report.screen, 'Volcado datos');
    await confirmLoss.mock.results[0].value;
    // After a refusal, the page must stay open and nothing may be marked for import.
    expect([details.optVolume(), details.volcar]).toEqual([VolumePage.SalesReport, false]);
    tap(report.screen, 'Volcado datos');
    await vi.waitFor(() => expect(details.optVolume()).toBe(VolumePage.Potential));
    expect(details.volcar).toBe(true);
    expect(details.informeVentas).toHaveLength(report.rows().length);

    // The button that just goes back has to reset `volcar`, which is still true from the import.
    tap(report.screen, 'Vol. potenciales');
    expect(details.volcar).toBe(false);
  });

  // An empty body and a plain list are successful by status, but the page has to handle them as
  // failures too.
  it.each<[string, object]>([
    ...Object.entries(failures),
    ['empty response', { status: 200, body: '' }],
    ['response as a plain list', { status: 200, body: [] }],
  ])(
    "closes and shows the page with the potential volumes if the report can't be downloaded: %s",
    async (_, answer) => {
      await org.answer('getInformeVentas', answer);
      show();
      await vi.waitFor(() => expect(details.optVolume()).toBe(VolumePage.Potential));
      expect(org.shownMessages).toEqual(['Error: Error durante la descarga del Informe de Ventas']);
      expect(details.volcar).toBe(false);
    },
  );

  it('does not open another page if the user has left the report before the download fails', async () => {
    await org.answer('getInformeVentas', { delay: 200, ...failures['refused by status'] });
    const report = show();
    // The request has to be running when the user leaves, so that leaving aborts it.
    await vi.waitFor(() => expect(org.openIndicators).toBe(1));
    details.optVolume.set(VolumePage.General);
    report.leave();
    // Once the indicator has closed, the request is over, and a late navigation or message would
    // have shown up.
    await vi.waitFor(() => expect(org.openIndicators).toBe(0));
    expect([details.optVolume(), org.shownMessages]).toEqual([VolumePage.General, []]);
  });
});
