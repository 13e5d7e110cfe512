import { TestBed } from '@angular/core/testing';
import { render } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { CalidadPicosPage } from './calidad-picos.page';

it('"Calidad" section of the PICOS tab: a tap on a button whose link is missing shows a message with the name of the link', async () => {
  const showAlertAceptar = vi.fn();
  const showChoice = async () => 'crearEvento';
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { showAlertAceptar, showChoice } }],
  });
  const page = render(CalidadPicosPage, { account: new Account({ Id: 'sol' }) });
  for (const button of (page.nativeElement as HTMLElement).querySelectorAll('button')) {
    button.click();
    await page.whenStable();
  }
  expect(showAlertAceptar.mock.calls).toEqual([
    ['Enlace no disponible', 'El enlace de Ver Base Instalada no esta disponible'],
    ['Enlace no disponible', 'El enlace de Solicitar Órdenes Comerciales no esta disponible'],
  ]);
});
