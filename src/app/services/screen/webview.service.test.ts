import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { environment } from '../../../environments/environment';
import { useOrg } from '../../../testing/org';
import { WindowBlocked } from '../../device/open-window';
import { SecureStore } from '../../device/secure-store';
import { SystemBrowser } from '../../device/system-browser';
import { failedRequestMessage } from '../utils/messages';
import { ConnectionStatusEnum, NetworkService } from './network.service';
import { WebviewService } from './webview.service';

const offlineMessage =
  'No tiene conexión online para recuperar los datos. Por favor acceda de nuevo a esta página con conexión WIFI o 3G';
const missingCredentialsMessage = 'Error al recuperar Usuario y Contraseña';
const rejectionMessage = failedRequestMessage('abrir el enlace');

describe('WebviewService', () => {
  const org = useOrg();
  const open = vi.spyOn(SystemBrowser.prototype, 'open').mockResolvedValue();
  const link = `${location.origin}/links/eventos`;
  const parameter = { name: 'bp', value: '500 1' };
  let webview: WebviewService;

  const storePassword = async (password: string) => {
    const secrets = TestBed.inject(SecureStore);
    await secrets.set('username', demoUsers[0].username);
    await secrets.set('password', password);
  };

  beforeEach(async () => {
    open.mockClear();
    webview = TestBed.inject(WebviewService);
    await storePassword(demoUsers[0].password);
  });

  it('opens a link after its server has accepted the user, and adds parameters to the URL without encoding them', async () => {
    await webview.openSFOAuth(link);
    await webview.openWebViewWithParams(link, [parameter, { name: 'tipo', value: 'A&B' }]);
    await webview.openURLWithParams(`${link}?a=1`, [parameter]);
    await webview.openURLWithParams(link, []);
    expect(open.mock.calls.flat()).toEqual([
      link,
      `${link}?bp=500 1&tipo=A&B`,
      `${link}?a=1?bp=500 1`,
      link,
    ]);
    expect(org.shownMessages).toEqual([]);
  });

  it('opens links without a request if users sign in on the org’s own page, because the application knows no password', async () => {
    const { sfClientSecret } = environment;
    onTestFinished(() => void (environment.sfClientSecret = sfClientSecret));
    environment.sfClientSecret = undefined;
    await TestBed.inject(SecureStore).clear();
    await webview.openSFOAuth(link);
    await webview.openWebViewWithParams(link, [parameter]);
    await webview.openWebViewWithParams(link, [{ name: 'userid', value: '' }]);
    expect(open.mock.calls.flat()).toEqual([link, `${link}?bp=500 1`]);
    expect(await org.client.requests()).toEqual([]);
    expect(org.shownMessages).toEqual([missingCredentialsMessage]);
  });

  it('sends only one request to a slow server despite several taps, and shows a loading indicator', async () => {
    await org.answer('/links/', { delay: 200 });
    await Promise.all([
      webview.openSFOAuth(link),
      webview.openSFOAuth(link),
      webview.openWebViewWithParams(link, [parameter]),
    ]);
    expect(await org.client.requests()).toHaveLength(1);
    expect(open).toHaveBeenCalledOnce();
    expect(org.loadingTexts).toEqual(['Abriendo enlace...']);
  });

  it('shows an error instead of opening a link if its server rejects the user', async () => {
    await storePassword('contraseña vieja ñ€');
    await webview.openSFOAuth(link);
    await webview.openWebViewWithParams(link, [parameter]);
    expect(await org.client.requests()).toHaveLength(2);
    expect(open).not.toHaveBeenCalled();
    expect(org.shownMessages).toEqual([rejectionMessage, rejectionMessage]);
  });

  it('never sends a password without encryption or as a parameter of the URL', async () => {
    await webview.openSFOAuth('http://intranet.korvane.example/');
    await webview.openWebViewWithParams(link, [
      { name: 'userid', value: '' },
      { name: 'password', value: '' },
    ]);
    expect(await org.client.requests()).toHaveLength(0);
    expect(open).not.toHaveBeenCalled();
    expect(org.shownMessages).toEqual([rejectionMessage, missingCredentialsMessage]);
  });

  it.each([
    [
      'opens the link after another tap',
      1,
      true,
      [expect.stringContaining('ha bloqueado la ventana')],
    ],
    [
      'shows an error if the browser also blocks the second attempt',
      2,
      false,
      [expect.anything(), expect.stringContaining('No se puede abrir el enlace')],
    ],
  ])(
    'if the browser blocks the window of a link, %s',
    async (_, blockedWindows, isOpen, messages) => {
      for (let time = 0; time < blockedWindows; time++)
        open.mockRejectedValueOnce(new WindowBlocked());
      expect(await webview.openSafari(link)).toBe(isOpen);
      expect(open).toHaveBeenCalledTimes(2);
      expect(org.shownMessages).toEqual(messages);
    },
  );

  it('opens no link if the connection, the URL or the user’s password is missing', async () => {
    await webview.openWebViewWithParams('', [parameter]);
    await webview.openURLWithParams('', [parameter]);
    await TestBed.inject(SecureStore).clear();
    await webview.openSFOAuth(link);
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    await webview.openSafari(link);
    expect(open).not.toHaveBeenCalled();
    expect(org.shownMessages).toEqual([
      missingCredentialsMessage,
      missingCredentialsMessage,
      offlineMessage,
    ]);
  });
});
