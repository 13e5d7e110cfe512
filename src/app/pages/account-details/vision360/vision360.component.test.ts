/*
 * Runs the account overview against a test server and checks what the user sees: figures, charts,
 * error messages and the loading indicator. Each test first prepares the answers, then opens the
 * component through `show` and polls the screen, because the download finishes later. The tests
 * cover a complete response, failures followed by a retry, the churn rate, and responses that
 * arrive after the user has moved on.
 */
import { TestBed } from '@angular/core/testing';
import { failures, asJsonText, useOrg } from '../../../../testing/org';
import { componentsIn, waitForText, tap, texts } from '../../../../testing/screen';
import { ChartComponent } from '../../../components/basics/chart/chart.component';
import { Account } from '../../../models/account';
import { failedRequestMessage } from '../../../services/utils/messages';
import { Vision360Component } from './vision360.component';

/**
 * Shown if the download fails without an explanation from the service. A rejection with its own
 * text shows that text instead.
 */
const errorMessage = `Error: ${failedRequestMessage('obtener las cifras de la cuenta')}`;
/**
 * Wraps the figures together with the status block of the service. The status is part of the body,
 * so a rejection such as '404' is recognised from `codigoRespuesta`. By default the answer is a
 * success.
 */
const visionResponse = (answer: object, codigoRespuesta = '200', mensajeRespuesta = '') =>
  asJsonText({ respuesta: { codigoRespuesta, mensajeRespuesta }, ...answer });

describe('Account overview', () => {
  const org = useOrg();

  function show(Id = '001A') {
    const fixture = TestBed.createComponent(Vision360Component);
    const screen = fixture.nativeElement as HTMLElement;
    // Replaces the account in the same component instance, which is how the tests imitate a move
    // from one account to another.
    const openAccount = (Id: string) =>
      fixture.componentRef.setInput('account', new Account({ Id, KX_fld_tasadeFuga__c: 12.5 }));
    // The account is set before change detection starts, so that the first rendering already has
    // one.
    openAccount(Id);
    fixture.autoDetectChanges();
    return {
      fixture,
      screen,
      openAccount,
      // Expects the totals of the three boxes in their order: closed month, this year, previous
      // year. It polls, because the figures appear only after the download.
      waitForTotals: (...figures: string[]) =>
        vi.waitFor(() => expect(texts(screen, '.volume > b')).toEqual(figures)),
      /**
       * Returns a month in the chart of the selected pack format: its name, and the volumes of this year and
       * last year.
       */
      chart: (month: string) =>
        [...[...screen.querySelectorAll('app-chart')].at(-1)!.querySelectorAll('tr')]
          .map(({ cells }) => [...cells].map((cell) => cell.textContent.trim()))
          .find(([name]) => name === month),
    };
  }

  it('shows the figures, with negative ones in red, and the monthly volumes of the selected pack format', async () => {
    // Volumes for January only. Last year is always 1, so the charts of the pack formats differ
    // just in this year's value.
    const months = (value: number) => ({ anioActual: { 1: value }, anioAnterior: { 1: 1 } });
    await org.answer(
      'vision360/001A',
      visionResponse({
        mes: 1,
        acumuladoMesTotal: '1234.5',
        diferenciaAcumuladoMes: '-3',
        acumuladoAnioTotal: -2,
        diferenciaMarcasMesActualYAnterior: '-1',
        diferenciaMarcasAnioActualYAnterior: 0,
        volumenesPorAnioYMes: months(1520),
        volumenesPorAnioYMesBarril: months(1500),
        volumenesPorAnioYMesBH: months(20),
      }),
    );
    const { screen, waitForTotals, chart, fixture } = show();
    await waitForTotals('1.234,50 L', '-2 L', '–');
    expect(texts(screen, '.negative')).toEqual(['-3\u00a0L', '-2 L']);
    // Of the two brand differences, -1 is marked as worse and 0 is not.
    expect(texts(screen, '.worse')).toEqual(['-1']);
    // The churn rate comes from the account that `show` creates, not from the downloaded response.
    expect(screen.textContent).toContain('12.5%');
    expect(org.loadingTexts).toEqual(['Descargando informacion Visión Global']);

    // 1.500 is the keg volume, so BA is selected before any tap.
    expect(chart('ENE')).toEqual(['ENE', '1.500', '1']);
    tap(screen, 'BH');
    await fixture.whenStable();
    expect(chart('ENE')).toEqual(['ENE', '20', '1']);
    // Both charts have the same scale, so that the user can compare them.
    expect(componentsIn(fixture, ChartComponent).map(({ top }) => top())).toEqual([1520, 1520]);
    tap(screen, 'BA');
    await fixture.whenStable();
    expect(chart('ENE')).toEqual(['ENE', '1.500', '1']);
  });

  // A rejection shows its code and text, or just the text if the code is empty. The cases from
  // `failures` carry no text of the service and share the general message.
  it.each<[string, Parameters<typeof org.answer>[1], string]>([
    [
      'rejected by the service',
      visionResponse({}, '404', 'Cuenta sin datos'),
      'Error: 404: Cuenta sin datos',
    ],
    [
      'rejected without a code',
      visionResponse({}, '', 'Cuenta sin datos'),
      'Error: Cuenta sin datos',
    ],
    ...Object.entries(failures).map(([name, answer]): [string, object, string] => [
      name,
      answer,
      errorMessage,
    ]),
  ])(
    'shows no figures after a failed download, and offers to retry it: %s',
    async (_, answer, message) => {
      await org.answer('vision360', answer);
      const { screen, waitForTotals } = show();
      await org.waitForMessages(message);
      // A failed download leaves dashes, not zeros, which would look like real volumes.
      await waitForTotals('–', '–', '–');
      await waitForText(screen, 'No se han podido descargar las');

      // The new answer has to be in place before the tap, since the retry sends its request right
      // away.
      await org.answer('vision360', visionResponse({ acumuladoMesTotal: 7 }));
      tap(screen, 'Volver a intentarlo');
      await waitForTotals('7 L', '–', '–');
      expect(screen.textContent).not.toContain('No se han podido');
    },
  );

  // A rate of 0 is a known value and must not be treated like a missing one.
  it.each([
    [null, '–'],
    [0, '0%'],
  ])('shows a churn rate of %s as "%s"', async (KX_fld_tasadeFuga__c, text) => {
    await org.answer('vision360', visionResponse({}));
    const { fixture, screen } = show();
    fixture.componentRef.setInput('account', new Account({ Id: '001A', KX_fld_tasadeFuga__c }));
    await fixture.whenStable();
    // The pattern starts at the beginning of the paragraph, so "0%" would not match a text such as
    // "10%".
    expect(texts(screen, 'p')).toContainEqual(expect.stringMatching(`^${text}\\s*TASA DE FUGA`));
  });

  it('ignores late responses and errors for an account whose page the user has left', async () => {
    // The answers arrive in a different order from the requests: A after 400 ms, B breaks off
    // after 300 ms, and C has no delay.
    await org.client.steer({
      answers: [
        { match: 'vision360/001A', ...visionResponse({ acumuladoMesTotal: 1 }), delay: 400 },
        { match: 'vision360/001B', drop: true, delay: 300 },
        { match: 'vision360/001C', ...visionResponse({ acumuladoMesTotal: 3 }) },
      ],
    });
    const { openAccount, waitForTotals, fixture } = show('001A');
    const waitForRequests = async (count: number) =>
      vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(count));
    // Each request must have reached the server before the account changes. Otherwise it might
    // never be sent, and there would be no late response to ignore.
    await waitForRequests(1);
    openAccount('001B');
    await waitForRequests(2);
    openAccount('001C');
    await waitForTotals('3 L', '–', '–');
    // By the end of this wait the delays of A and B have both run out, so a late volume of 1 would
    // have replaced the 3 by now.
    await new Promise((resolve) => setTimeout(resolve, 400));
    await waitForTotals('3 L', '–', '–');

    openAccount('001B');
    // Three requests came from the first visits, so the fourth shows that B is downloaded again
    // when it is reopened.
    await waitForRequests(4);
    // B breaks off only after 300 ms, but the indicator has to be gone within 200 ms. That works
    // only if closing the page ends the loading.
    fixture.destroy();
    // The loading indicator closes together with the page, before the response arrives.
    await vi.waitFor(() => expect(org.openIndicators).toBe(0), 200);
    // Outlasts the 300 ms of B, so that an error message for the closed page would have appeared
    // before the check.
    await new Promise((resolve) => setTimeout(resolve, 400));
    expect(org.shownMessages).toEqual([]);
  });
});
