/*
 * Taps the buttons of the account overview by their labels and checks which service each one
 * calls. The link buttons run through the real links service down to a replaced webview or alert,
 * so these tests also cover the lookup of a link by its name. The other buttons are checked by the
 * arguments that reach the wizard and the navigation.
 */
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { render, tap } from '../../../../../testing/screen';
import { ActivityWizardService } from '../../../../components/visits/add-activity-modal/activity-wizard.service';
import { Account } from '../../../../models/account';
import { EnlaceDataService } from '../../../../services/data/enlace-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { Vision360ActionsComponent } from './vision360-actions.component';

describe('Account overview buttons', () => {
  const outlet = new Account({ Id: 'sol', KX_fld_id__c: '500001' });
  const navigateForward = vi.fn();
  const planFor = vi.fn();
  const openWebViewWithParams = vi.fn();
  const showAlertAceptar = vi.fn();
  let actions: ComponentFixture<Vision360ActionsComponent>;

  beforeEach(() => {
    // The mocks are shared by all tests of this block, so calls left over from one test would
    // break the "exactly once" checks of the next. `showChoice` is a plain function and keeps its
    // answer.
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: NavController, useValue: { navigateForward } },
        { provide: ActivityWizardService, useValue: { planFor } },
        { provide: WebviewService, useValue: { openWebViewWithParams } },
        {
          provide: NotificationsService,
          useValue: { showAlertAceptar, showChoice: async () => 'Z01' },
        },
      ],
    });
    actions = render(Vision360ActionsComponent, { account: outlet });
  });

  it.each([
    ['Ver AAEE', 'mostrarAAEE', 'Acuerdos especiales'],
    ['WF AAEE', 'workflow', 'Workflow'],
    ['Ver base instalada', 'mostrarIdb', 'Ver IDB'],
    ['Solicitar Órdenes C.', 'crearIdb', 'Crear IDB'],
  ])(
    '"%s" opens the link "%s", or tells the user that the link is missing',
    async (button, Name, linkLabel) => {
      // No links are stored yet, so the first tap has to end in the alert.
      tap(actions, button);
      await vi.waitFor(() =>
        expect(showAlertAceptar).toHaveBeenCalledExactlyOnceWith(
          'Enlace no disponible',
          `El enlace de ${linkLabel} no esta disponible`,
        ),
      );
      await actions.whenStable();
      const URL__c = `https://${Name}.example`;
      // The link is stored after the component was rendered. The second tap finds it only because
      // links are looked up at the moment of the tap.
      TestBed.inject(EnlaceDataService).setEnlaces([{ Name, URL__c, Activo__c: true }]);
      tap(actions, button);
      await vi.waitFor(() =>
        expect(openWebViewWithParams).toHaveBeenCalledExactlyOnceWith(URL__c, expect.anything()),
      );
    },
  );

  it('open the form for a new visit, the page with routes and the list of alerts', () => {
    tap(actions, 'Agendar visita');
    tap(actions, 'Asignar Ruta');
    tap(actions, 'Alertas');
    expect(planFor).toHaveBeenCalledExactlyOnceWith(outlet, 'accountOverview');
    // Each inner list holds the arguments of one call: the routes button passes a plain path,
    // whereas the alerts button passes one array with the path and its parameters.
    expect(navigateForward.mock.calls).toEqual([['/activity-rutas'], [['/notifications', {}]]]);
  });
});
