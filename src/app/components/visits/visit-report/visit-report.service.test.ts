/*
 * Runs VisitReportService against the test org and checks what a user would notice: the address
 * handed to the system browser, the e-mail, the messages and the loading texts. A mock stands in
 * for the browser and records addresses in `opened`. The service doesn't wait for the browser, so
 * the tests poll that list after abrirPdf.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { failures, useOrg } from '../../../../testing/org';
import { SystemBrowser } from '../../../device/system-browser';
import { HttpService } from '../../../services/org/http.service';
import { VisitReportService } from './visit-report.service';

describe('Visit report', () => {
  const org = useOrg();
  const opened: string[] = [];
  let report: VisitReportService;

  beforeEach(async () => {
    // Emptied in place, because the mock below pushes into this same array.
    opened.length = 0;
    vi.spyOn(SystemBrowser.prototype, 'open').mockImplementation(
      async (url) => void opened.push(url),
    );
    report = TestBed.inject(VisitReportService);
    // Visit 00U1 has a complementary record named after its ID and 00U2 has none. The org answers
    // 404 when asked for the report of 00U2.
    await org.client.steer({
      records: {
        Event: [
          { Id: '00U1', OwnerId: (await org.client.records('User'))[0]['Id'] },
          { Id: '00U2', Velmo_fld_estado__c: '1' },
        ],
        Velmo_obj_complementarioVisitas__c: [{ Name: '00U1' }],
      },
    });
  });

  it('opens in the system browser, without the access token in its address', async () => {
    await report.abrirPdf('00U1');
    await vi.waitFor(() => expect(opened).toHaveLength(1));
    expect(opened[0]).not.toContain(TestBed.inject(HttpService).token);
    expect(await (await fetch(opened[0])).text()).toMatch(/^%PDF/);
    expect(org.loadingTexts).toEqual(['Cargando pdf...']);
    expect(org.shownMessages).toEqual([]);
  });

  it('blocks the screen for seven seconds at most, and still opens if the org responds later', async () => {
    const answer = new Subject<string>();
    // The promise subscribes here, before the subject emits, and stays pending until the test
    // sends the answer.
    vi.spyOn(TestBed.inject(HttpService), 'getApexRest').mockReturnValue(firstValueFrom(answer));
    // Must precede abrirPdf, so that its timer of 7000 ms runs on the fake clock: still waiting at
    // 6900, finished by 7100.
    vi.useFakeTimers();
    try {
      const onFinished = vi.fn();
      const opening = report.abrirPdf('00U1').then(onFinished);
      await vi.advanceTimersByTimeAsync(6900);
      expect(onFinished).not.toHaveBeenCalled();
      await vi.advanceTimersByTimeAsync(200);
      await opening;
    } finally {
      vi.useRealTimers();
    }
    expect(opened).toEqual([]);
    // The ID contains a space and an ampersand to show that it gets encoded: "068 &1" becomes
    // "068%20%261".
    answer.next(JSON.stringify({ respuesta: { codigoRespuesta: '200' }, id: '068 &1' }));
    await vi.waitFor(() =>
      expect(opened).toEqual([expect.stringMatching(/\/servlet\.FileDownload\?file=068%20%261$/)]),
    );
  });

  it('is mailed to the owner of the visit', async () => {
    await report.descargarPdf('00U1');
    const [{ Email }] = await org.client.records('User');
    expect(await org.client.records('EmailMessage')).toMatchObject([
      { RelatedToId: '00U1', ToAddress: Email },
    ]);
    expect(org.shownMessages).toEqual(['Descarga Informe: El informe se ha enviado']);
    expect(org.loadingTexts).toEqual(['Descargando pdf...']);
  });

  it.each(['abrirPdf', 'descargarPdf'] as const)(
    "shows the org's reason or a general error message if there is no report: %s",
    async (operation) => {
      await report[operation]('00U2');
      expect(org.shownMessages).toEqual(['Error: 404: La visita no tiene informe']);
      for (const failure of Object.values(failures)) {
        await org.answer('idVisita=00U1', failure);
        await report[operation]('00U1');
        expect(org.shownMessages.at(-1)).toMatch(
          /^Error: Error en la peticion para \w+ el informe, /,
        );
      }
      // One 404 and one message for each of the three failures make 4, so no failure is reported
      // twice.
      expect(org.shownMessages).toHaveLength(4);
      expect(opened).toEqual([]);
      expect(await org.client.records('EmailMessage')).toEqual([]);
    },
  );
});
