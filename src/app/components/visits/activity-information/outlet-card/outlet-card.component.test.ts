/*
 * Renders the card with a simulated org and reads its figures as the user sees them. An account in
 * `AccountDataService` makes the component send two independent requests, one for the compliance
 * and one for the volume, while the churn figure comes from the account itself. The tests
 * therefore steer the responses before they call `show`, and wait until the figures or messages
 * appear. The last test covers the buttons that lead to the account's page.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { failures, asJsonText, useOrg } from '../../../../../testing/org';
import { tap, texts } from '../../../../../testing/screen';
import { Event } from '../../../../models/event';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { ApexService } from '../../../../services/org/apex.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { PagesService } from '../../../../services/screen/pages.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { OutletCardComponent } from './outlet-card.component';

const errorMessage = `Error: ${failedRequestMessage('obtener los datos')}`;
const visit = { Id: '00U1', Velmo_fld_cuenta__c: '001A', StartDateTime: '2026-03-02T09:00:00' };
/**
 * Builds a response of the compliance service. The body is JSON text within JSON, which is why the
 * component asks for an extra parse. A code other than "200" in `respuesta` stands for a refusal
 * by the service itself.
 */
const vision = (answer: object, codigoRespuesta = '200') =>
  asJsonText({ respuesta: { codigoRespuesta }, ...answer });
describe('Point of sale card', () => {
  const org = useOrg();

  // Without an account there is no ID, and the resources of the component don't load.
  beforeEach(() =>
    TestBed.inject(AccountDataService).set([
      { Id: '001A', Name: 'Bar Sol', KX_fld_tasadeFuga__c: 12.3456 },
    ]),
  );

  function show(isPast = false) {
    const fixture = TestBed.createComponent(OutletCardComponent);
    // Set before the first change detection, because the route of the compliance request depends
    // on it when the loader runs.
    fixture.componentRef.setInput('isPast', isPast);
    const screen = fixture.nativeElement as HTMLElement;
    const change = (fields: object) => {
      fixture.componentRef.setInput('eventSF', new Event({ ...visit, ...fields }));
      fixture.detectChanges();
    };
    change({});
    return {
      fixture,
      change,
      screen,
      // A getter, so that each retry of `vi.waitFor` runs change detection and reads the current
      // screen.
      get figures() {
        fixture.detectChanges();
        return texts(screen, '.figures :is(b, span, small)');
      },
    };
  }
  // The difference is this year's figure minus last year's, rounded to two decimals: 80 − 82.5
  // gives −2.5, and 66.6667 − 66.667 = −0.0003 gives 0. The text '80' in the second case is
  // converted by the subtraction.
  it.each([
    ['80%', '-2,5%', { numeroPorcentaje: 80, numeroPorcentajeAnterior: 82.5 }],
    ['82,5%', '2,5%', { numeroPorcentaje: 82.5, numeroPorcentajeAnterior: '80' }],
    ['66,667%', '0%', { numeroPorcentaje: 66.6667, numeroPorcentajeAnterior: 66.667 }],
  ])(
    'shows the compliance with the assortment as %s, and its change since last year as %s',
    async (compliance, difference, answer) => {
      // The volumes are keyed by the account's ID, with which the component looks up its own.
      const home = { '001A': { acumuladoAcVentaAnioActual: 1462.3 } };
      await org.client.steer({
        answers: [
          { match: 'vision360?001A', ...vision({ ...answer, mes: 3 }) },
          { match: 'home', status: 200, body: home },
        ],
      });
      const card = show();
      const figures = [
        [compliance, difference, 'CUMPLIMIENTO SURTIDO'],
        ['1.462,3', 'VOLUMEN (MARZO)'],
        ['12,346%', 'TASA DE FUGA'],
      ].flat();
      await vi.waitFor(() => expect(card.figures).toEqual(figures));
      expect(!!card.screen.querySelector('.worse')).toBe(difference.startsWith('-'));

      // The key figures are not requested again if the user edits the visit or the account.
      card.change({ StartDateTime: '2026-03-03T09:00:00' });
      // A new object with the same ID. The requests depend on the computed ID alone, so an equal
      // value doesn't start them again.
      TestBed.inject(AccountDataService).set([
        { Id: '001A', Name: 'Bar Luna', KX_fld_tasadeFuga__c: 12.3456 },
      ]);
      card.change({ StartDateTime: '2026-03-03T09:00:00' });
      expect(card.screen.textContent).toContain('Bar Luna');
      expect(card.screen.textContent).toContain('03/03/2026');
      expect(card.figures).toEqual(figures);
      // One request for the compliance and one for the volume, both from before the edits.
      expect(await org.client.requests()).toHaveLength(2);
    },
  );

  it("also shows its key figures if the visit is opened from the account's history", async () => {
    const figures = { numeroPorcentaje: 66.5, numeroPorcentajeAnterior: 70, mes: 3 };
    // Only the route with "/" is answered here, so the test fails if a past visit uses "?". The
    // volume gets no prepared answer, hence the check of the first two figures only.
    await org.client.steer({ answers: [{ match: 'vision360/001A', ...vision(figures) }] });
    const card = show(true);
    await vi.waitFor(() => expect(card.figures.slice(0, 2)).toEqual(['66,5%', '-3,5%']));
  });

  it.each([['rejected by the service', vision({}, '404')], ...Object.entries(failures)])(
    "shows a single error message, and no wrong figures, if the key figures can't be downloaded: %s",
    async (_, answer) => {
      // Both requests fail, but only the one for the compliance tells the user; the one for the
      // volume just logs its error.
      await org.client.steer({ answers: [{ match: 'apexrest', ...answer }] });
      const card = show();
      await org.waitForMessages(errorMessage);
      // An unknown difference is left out instead of shown as a dash, and without a response the
      // volume has no month. The churn figure stays, since it needs no request.
      expect(card.figures).toEqual([
        ...['–', 'CUMPLIMIENTO SURTIDO'],
        ...['–', 'VOLUMEN'],
        ...['12,346%', 'TASA DE FUGA'],
      ]);
    },
  );

  // No ID means no request, so the dashes can be checked at once, without waiting.
  it("shows no key figures for an account that isn't on the tablet", () => {
    TestBed.inject(AccountDataService).clear();
    const names = ['CUMPLIMIENTO SURTIDO', 'VOLUMEN', 'TASA DE FUGA'];
    expect(show().figures).toEqual(names.flatMap((name) => ['–', name]));
  });

  // The compliance of this year is still shown if only last year's is missing. Subtracting an
  // undefined figure would give NaN, so the difference needs both.
  it.each([
    ["last year's figure", { numeroPorcentaje: 80 }, '80%'],
    ["this year's figure", { numeroPorcentajeAnterior: 80 }, '–'],
    ['both figures', {}, '–'],
  ])(
    "doesn't compare the compliance with last year if the org doesn't know %s",
    async (_, answer, compliance) => {
      const response = vision({ ...answer, mes: 3 });
      await org.client.steer({ answers: [{ match: 'vision360', ...response }] });
      const card = show();
      // The month proves that the response has arrived. The dashes alone would not, as they are
      // also shown while the card is loading.
      await vi.waitFor(() => expect(card.figures).toContain('VOLUMEN (MARZO)'));
      expect(card.figures.slice(0, 2)).toEqual([compliance, 'CUMPLIMIENTO SURTIDO']);
      expect(org.shownMessages).toEqual([]);
    },
  );

  // Destroying the component aborts the signal that the resource gives to its loader. In the
  // second case the component stays, and only `PagesService` reports that the page is no longer
  // awaited.
  it.each([
    ['another tab', ({ fixture }: ReturnType<typeof show>) => fixture.destroy()],
    [
      'another page',
      () => vi.spyOn(TestBed.inject(PagesService), 'isAwaited').mockReturnValue(false),
    ],
  ])('shows no error message once the user has moved to %s', async (_, leave) => {
    await org.answer('vision360', { drop: true });
    const request = vi.spyOn(TestBed.inject(ApexService), 'request');
    const card = show();
    // The user must leave while the request is under way; otherwise there would be no failure to
    // keep quiet about.
    await vi.waitFor(() => expect(request).toHaveBeenCalled());
    leave(card);
    await expect(request.mock.results[0].value).rejects.toThrow();
    // The rejection reaches the component's own handlers through further promise callbacks. A
    // timer runs after those, so a message would have been shown by now.
    await new Promise((resolve) => setTimeout(resolve));
    expect(org.shownMessages).toEqual([]);
  });

  it('opens the sales volumes of any point of sale, but the assortment only if the point of sale has a channel and a front', async () => {
    const navigateForward = vi
      .spyOn(TestBed.inject(NavController), 'navigateForward')
      .mockResolvedValue(true);
    const segmentations = TestBed.inject(SegmentacionDataService);
    const picklists = TestBed.inject(PicklistsService);
    // The front and the channel count only if the picklists have a label for their values.
    await picklists.download(segmentations.apiName);
    const card = show();
    // This tap has to wait for the downloads and ends in the message, whereas the next one opens
    // the volumes directly. That is why "volumen" is the first navigation below.
    tap(card.screen, 'VER SURTIDO');
    tap(card.screen, 'VER VOLUMEN');
    await vi.waitFor(() =>
      expect(org.shownMessages).toContain(
        'Acceso Surtido: No ha sido posible acceder a surtidos. El punto de venta debe tener canal y frente para poder tener acceso.',
      ),
    );
    // With a front and a channel at hand, `verSurtido` skips the downloads and opens the page
    // without waiting, so the calls can be compared right after the tap.
    segmentations.set([{ KX_fld_pdv__c: '001A', KX_fld_frente__c: 'KM', KX_fld_canal__c: 'CH1' }]);
    tap(card.screen, 'VER SURTIDO');
    expect(navigateForward.mock.calls).toEqual([
      [['/account-detail', '001A', { visita: '00U1', tabInicial: 'volumen' }]],
      [['/account-detail', '001A', { visita: '00U1', tabInicial: 'picos' }]],
    ]);
  });
});
