/*
 * Runs the client against a test org and judges it by the calls that the service received, the
 * messages shown and the pages opened. The tests cover the reuse and renewal of the token,
 * failures that must end in a single message, and the opening of web pages after a request has
 * been accepted.
 */
import { TestBed } from '@angular/core/testing';
import { NativeHttp } from '../../device/native-http';
import { SystemBrowser } from '../../device/system-browser';
import { useOrg } from '../../../testing/org';
import { connectionFailureMessage } from '../utils/messages';
import { EntradaHorecaDataService } from './entrada-horeca-data.service';

describe('Client of the trade-marketing service', () => {
  const open = vi.fn();
  // Has to run before the hook that injects the service, because `TestBed` can't be configured any
  // more after that. The mock is shared by the tests, so its calls are reset each time.
  beforeEach(() => {
    open.mockReset();
    TestBed.configureTestingModule({
      providers: [{ provide: SystemBrowser, useValue: { open } }],
    });
  });
  const org = useOrg();
  let service: EntradaHorecaDataService;
  beforeEach(async () => {
    await org.download();
    service = TestBed.inject(EntradaHorecaDataService);
  });

  /**
   * Returns the HTTP requests that the trade-marketing service has received, such as "Login 200": the end of
   * the path, and the status of the response.
   */
  const readCalls = async () =>
    (await org.client.requests())
      .filter(({ url }) => url.includes('tfwebapi'))
      .map(({ url, status }) => `${url.split('?')[0].split('/').at(-1)} ${status}`);
  const fetchPlans = () => service.consultaPlan({ ...service.gestor, agrupador: 'acciones' });

  it('signs in only when necessary, and only once for simultaneous requests', async () => {
    // Neither call finds a stored token, so both need a sign-in. The second one joins the sign-in
    // that is already running, which is why the list contains a single login.
    const [first, second] = await Promise.all([fetchPlans(), fetchPlans()]);
    expect(first?.planes).toHaveLength(3);
    expect(second).toEqual(first);
    expect(await readCalls()).toEqual([
      'Login 200',
      'AccionesSolicitudes 200',
      'AccionesSolicitudes 200',
    ]);

    // The revoked token is still stored on the device. The client therefore tries it first, gets
    // the status 401, signs in again and repeats the query once.
    await org.client.steer({ revokeTradeTokens: true });
    await org.client.clearRequests();
    expect(await fetchPlans()).toEqual(first);
    expect(await readCalls()).toEqual([
      'AccionesSolicitudes 401',
      'Login 200',
      'AccionesSolicitudes 200',
    ]);
    expect(new Set(org.loadingTexts)).toEqual(new Set(['Cargando información']));
  });

  // The last column is the number of calls. Without a stored token, the client signs in first and
  // doesn't retry after a 401, which makes two calls: the login and the query. If the login itself
  // fails, the query is never sent.
  it.each([
    ['rejects every token', 'AccionesSolicitudes', { status: 401 }, 2],
    ['returns no token', 'Login', { body: {} }, 1],
    ['does not know the user', 'Login', { status: 401, body: 'velmo planes123' }, 1],
    ['sends an unreadable response', 'AccionesSolicitudes', { body: '' }, 2],
  ])('gives up and tells the user if the server %s', async (_, match, rule, count) => {
    await org.answer(match, rule);
    expect(await fetchPlans()).toBeUndefined();
    expect(await readCalls()).toHaveLength(count);
    expect(org.shownMessages).toEqual([connectionFailureMessage]);
    // The response to the failed login contains the password here. `signIn` has to replace that
    // error before it is logged.
    const logged = vi.mocked(console.error).mock.calls.flat().map(String).join();
    expect(logged).not.toContain('planes123');
  });

  it('sends no password over an unencrypted connection', async () => {
    const link = { Velmo_fld_param1__c: 'velmo', Velmo_fld_param2__c: 'planes123' };
    const records = [{ ...link, URL__c: 'http://trade.example/api/' }];
    // The link is complete, so the unencrypted address is the only reason left to refuse it. This
    // happens before the login is sent.
    await org.answer('Enlaces__c', { body: { totalSize: 1, done: true, records } });
    const requestSpy = vi.spyOn(TestBed.inject(NativeHttp), 'request');
    expect(await fetchPlans()).toBeUndefined();
    expect(org.shownMessages).toHaveLength(1);
    expect(requestSpy.mock.calls.filter(([{ url }]) => url.includes('trade.example'))).toEqual([]);
  });

  it("creates only one trade-marketing request if the user taps twice, and then opens the service's web pages, unless the service rejects the request", async () => {
    const countRequests = async () => (await org.client.records('Tapforge_solicitud')).length;
    const previousCount = await countRequests();
    const request = { ...service.gestor, idPH1: 'PH-1000', accionId: 77 };
    // The second tap is ignored while the first is still being handled, so one request is created
    // and one page is opened.
    await Promise.all([service.nuevaSolicitud(request), service.nuevaSolicitud(request)]);
    expect(await countRequests()).toBe(previousCount + 1);
    expect(open).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/links\/tapforge$/));

    const { solicitudes } = (await service.consultaResumen({ idPH1: 'PH-1000', estado: '1' }))!;
    const { idSolicitud } = solicitudes.at(-1)!;
    await service.consultaSolicitud({ ...service.gestor, idSolicitud });
    // Includes the page opened by the new request above.
    expect(open).toHaveBeenCalledTimes(2);
    expect(org.shownMessages).toEqual([]);

    // The service answers with an ID other than 1, so its text is shown instead of a page.
    await service.nuevaSolicitud({ ...request, accionId: 82 });
    expect(org.shownMessages).toEqual(['Solicitud: La campaña de terrazas empieza en primavera.']);
    expect(await countRequests()).toBe(previousCount + 1);
  });
});
