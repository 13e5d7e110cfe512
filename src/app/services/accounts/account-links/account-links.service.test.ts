/*
 * Runs AccountLinksService against a test org and watches what leaves it: the URLs that reach the
 * system browser and the messages that the user sees. The setup downloads the org's data, stores a
 * demo user's name and password, and gives the outlet "sol" a segmentation with the front KM. The
 * choice dialog is a mock, so each test decides what the user selects.
 */
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../../org/data/organisation';
import { useOrg } from '../../../../testing/org';
import { SecureStore } from '../../../device/secure-store';
import { SystemBrowser } from '../../../device/system-browser';
import { Account } from '../../../models/account';
import { EnlaceDataService } from '../../data/enlace-data.service';
import { SegmentacionDataService } from '../../data/segmentacion-data.service';
import { NotificationsService } from '../../screen/notifications.service';
import { Stores } from '../../screen/stores';
import { WebviewService } from '../../screen/webview.service';
import { SegmentationChangeService } from '../segmentation-change/segmentation-change.service';
import { AccountLinksService } from './account-links.service';

describe('Account links', () => {
  const org = useOrg();
  // The spy sits on the prototype, so it also catches the instance that Angular creates later. It
  // is shared by the tests, which is why its calls are cleared before each one; mockClear keeps
  // the resolved value.
  const browser = vi.spyOn(SystemBrowser.prototype, 'open').mockResolvedValue();
  const showChoice = vi.fn<NotificationsService['showChoice']>();
  const outlet = new Account({ Id: 'sol', KX_fld_id__c: '500001' });
  let links: AccountLinksService;

  beforeEach(async () => {
    browser.mockClear();
    await org.download();
    // With credentials stored, the empty userid and password expected for "crearIdb" can't be
    // explained by a user without a name or password.
    const secrets = TestBed.inject(SecureStore);
    await secrets.set('username', demoUsers[0].username);
    await secrets.set('password', demoUsers[0].password);
    TestBed.inject(NotificationsService).showChoice = showChoice.mockReset();
    // KX_fld_pdv__c equals the Id of the outlet, which is how its front KM is found. KM leads to
    // the order types Apertura and Captación.
    TestBed.inject(SegmentacionDataService).set([
      { Id: 's1', KX_fld_pdv__c: 'sol', KX_fld_frente__c: 'KM' },
    ]);
    links = TestBed.inject(AccountLinksService);
  });
  // Drops the configured address and keeps the rest: "…/links/workflow?pdv=500001" becomes
  // "workflow?pdv=500001".
  const openedLinks = () => browser.mock.calls.map(([url]) => url.split('/links/')[1]);

  it('pass on the customer code in the URL parameter that each link expects', async () => {
    for (const link of ['mostrarAAEE', 'workflow', 'mostrarIdb', 'crearEvento'] as const)
      await links.open(link, outlet, 'la prueba');
    expect(openedLinks()).toEqual([
      'mostrarAAEE?bp=500001',
      'workflow?pdv=500001',
      'mostrarIdb?bp=500001',
      'crearEvento?pdv=500001',
    ]);
    // A label was passed to each call, so a missing address would have produced a message here.
    expect(org.shownMessages).toEqual([]);
  });

  it('open the page for the type of order that the user selects', async () => {
    const openWebView = vi.spyOn(TestBed.inject(WebviewService), 'openWebViewWithParams');
    // The mock has no answer yet and returns undefined, so the order ends after the dialog without
    // opening a page.
    await links.order(outlet, 'Crear IDB');
    expect(openWebView).not.toHaveBeenCalled();
    const [title, types] = showChoice.mock.lastCall!;
    expect([title, ...types.map(({ label }) => label)]).toEqual([
      'Seleccione el Tipo de Orden',
      'Apertura',
      'Captación',
      'Crear Evento',
    ]);

    showChoice.mockResolvedValueOnce('crearEvento');
    await links.order(outlet, 'Crear IDB');
    expect(openedLinks()).toEqual(['crearEvento?pdv=500001']);

    // The link for the order type "Captación" expects a name and password in its URL. They are never put into
    // a URL, so the link can't be opened.
    showChoice.mockResolvedValueOnce('Z02');
    await links.order(outlet, 'Crear IDB');
    const [url, params] = openWebView.mock.lastCall!;
    expect(url).toMatch(/crearIdb$/);
    expect(params.map(({ name, value }) => `${name}=${value}`)).toEqual([
      'userid=',
      'password=',
      'appAction=loginIDB',
      'idpdv=500001',
      'motivo=Z02',
      'appType=ZOLK',
    ]);
    // The one link is still "crearEvento" from the previous step: the order "Z02" reached the web
    // view service but not the browser.
    expect(openedLinks()).toHaveLength(1);
    expect(org.shownMessages).toEqual(['Error al recuperar Usuario y Contraseña']);
  });

  it('offer the types of orders for the front that the screen shows, even while it is being saved', async () => {
    // The slow answer keeps the change pending while the order reads the front. The store still
    // has KM then, and the pending CC must win, which gives Cierre and Pérdida.
    await org.answer('PATCH', { delay: 500, status: 204 });
    const save = TestBed.inject(SegmentationChangeService).change(
      outlet.Id,
      { KX_fld_frente__c: 'CC' },
      'tab',
    );
    await links.order(outlet, 'Crear IDB');
    const [, types] = showChoice.mock.lastCall!;
    expect(types.map(({ label }) => label)).toEqual(['Cierre', 'Pérdida', 'Crear Evento']);
    await save;
  });

  it.each(['crearEvento', 'Z02'])(
    'tell the user if there is no active link for the order type "%s"',
    async (type) => {
      // The two order types fail in different ways: "crearEvento" has a link that isn't active,
      // while "Z02" needs "crearIdb", which isn't in the list.
      TestBed.inject(EnlaceDataService).setEnlaces([
        { Name: 'crearEvento', URL__c: 'https://eventos.example', Activo__c: false },
      ]);
      showChoice.mockResolvedValue(type);
      await links.order(outlet, 'Crear IDB');
      expect(org.shownMessages).toEqual([
        'Enlace no disponible: El enlace de Crear IDB no esta disponible',
      ]);
      expect(openedLinks()).toEqual([]);
    },
  );

  it('download the segmentation before the user selects an order type, if it could not be downloaded at the sign-in', async () => {
    // The setup has already downloaded everything, so the stores are emptied first. The two
    // dropped answers then cover the new download and the first order, and the second order gets
    // the data.
    TestBed.inject(Stores).clearAll();
    await org.answer('segmentacion', { drop: true, times: 2 });
    await org.download();
    await links.order(outlet, 'Crear IDB');
    expect(org.shownMessages).toEqual(['No se ha podido descargar la segmentación.']);
    // Without a segmentation the front is unknown, so the user must not be offered an incomplete
    // list.
    expect(showChoice).not.toHaveBeenCalled();
    await links.order(outlet, 'Crear IDB');
    expect(showChoice).toHaveBeenCalledOnce();
  });
});
