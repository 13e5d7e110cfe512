import { TestBed } from '@angular/core/testing';
import { render } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { CalidadPicosPage } from './calidad-picos.page';

it('Quality page names the link that is missing after a tap on its button', async () => {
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
