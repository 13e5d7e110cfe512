import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { WindowBlocked } from '../../device/open-window';
import { SecureStore } from '../../device/secure-store';
import { SystemBrowser } from '../../device/system-browser';
import { failedRequest } from '../utils/messages';
import { ConnectionStatusEnum, NetworkService } from './network.service';
import { WebviewService } from './webview.service';

const offline =
  'No tiene conexión online para recuperar los datos. Por favor acceda de nuevo a esta página con conexión WIFI o 3G';
const withoutCredentials = 'Error al recuperar Usuario y Contraseña';
const refused = failedRequest('abrir el enlace');

describe('WebviewService', () => {
  const org = useOrg();
  const open = vi.spyOn(SystemBrowser.prototype, 'open').mockResolvedValue();
  const link = `${location.origin}/links/eventos`;
  const parameter = { name: 'bp', value: '500 1' };
  let links: WebviewService;

  const remember = async (password: string) => {
    const secrets = TestBed.inject(SecureStore);
    await secrets.set('username', demoUsers[0].username);
    await secrets.set('password', password);
  };

  beforeEach(async () => {
    open.mockClear();
    links = TestBed.inject(WebviewService);
    await remember(demoUsers[0].password);
  });

  it('opens a link after its server has accepted the user, and does not encode its parameters', async () => {
    await links.openSFOAuth(link);
    await links.openWebViewWithParams(link, [parameter, { name: 'tipo', value: 'A&B' }]);
    await links.openURLWithParams(`${link}?a=1`, [parameter]);
    await links.openURLWithParams(link, []);
    expect(open.mock.calls.flat()).toEqual([
      link,
      `${link}?bp=500 1&tipo=A&B`,
      `${link}?a=1?bp=500 1`,
      link,
    ]);
    expect(org.shownMessages).toEqual([]);
  });

  it('sends only one request to a slow server despite several taps, and shows a loading indicator', async () => {
    await org.answer('/links/', { delay: 200 });
    await Promise.all([
      links.openSFOAuth(link),
      links.openSFOAuth(link),
      links.openWebViewWithParams(link, [parameter]),
    ]);
    expect(await org.client.requests()).toHaveLength(1);
    expect(open).toHaveBeenCalledOnce();
    expect(org.loading).toEqual(['Abriendo enlace...']);
  });

  it('shows an error instead of opening a link if its server rejects the user', async () => {
    await remember('contraseña vieja ñ€');
    await links.openSFOAuth(link);
    await links.openWebViewWithParams(link, [parameter]);
    expect(await org.client.requests()).toHaveLength(2);
    expect(open).not.toHaveBeenCalled();
    expect(org.shownMessages).toEqual([refused, refused]);
  });

  it('never sends a password without encryption or as a parameter of the URL', async () => {
    await links.openSFOAuth('http://intranet.korvane.example/');
    await links.openWebViewWithParams(link, [
      { name: 'userid', value: '' },
      { name: 'password', value: '' },
    ]);
    expect(await org.client.requests()).toHaveLength(0);
    expect(open).not.toHaveBeenCalled();
    expect(org.shownMessages).toEqual([refused, withoutCredentials]);
  });

  it.each([
    ['opens it after another tap', 1, true, [expect.stringContaining('ha bloqueado la ventana')]],
    [
      'shows an error if the second attempt is blocked too',
      2,
      false,
      [expect.anything(), expect.stringContaining('No se puede abrir el enlace')],
    ],
  ])('if the browser blocks a link, %s', async (_, times, isOpen, told) => {
    for (let time = 0; time < times; time++) open.mockRejectedValueOnce(new WindowBlocked());
    expect(await links.openSafari(link)).toBe(isOpen);
    expect(open).toHaveBeenCalledTimes(2);
    expect(org.shownMessages).toEqual(told);
  });

  it('opens no link without a connection, a URL or the user’s password', async () => {
    await links.openWebViewWithParams('', [parameter]);
    await links.openURLWithParams('', [parameter]);
    await TestBed.inject(SecureStore).clear();
    await links.openSFOAuth(link);
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    await links.openSafari(link);
    expect(open).not.toHaveBeenCalled();
    expect(org.shownMessages).toEqual([withoutCredentials, withoutCredentials, offline]);
  });
});
