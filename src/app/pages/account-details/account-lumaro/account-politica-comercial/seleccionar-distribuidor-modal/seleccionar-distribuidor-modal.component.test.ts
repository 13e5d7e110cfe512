import { TestBed } from '@angular/core/testing';
import { componentsIn, render, tap } from '../../../../../../testing/screen';
import { SelectInputComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { SeleccionarDistribuidorModalComponent } from './seleccionar-distribuidor-modal.component';

it('Distributor dialog closes with the ID of the selected distributor, and stays open if none is selected', () => {
  const showToast = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { showToast } }],
  });
  const close = vi.fn();
  const distribuidorSelect = [{ value: '001D', label: 'Norte' }];
  const modal = render(SeleccionarDistribuidorModalComponent, { distribuidorSelect }, { close });
  tap(modal, 'Aplicar a todos');
  expect(showToast).toHaveBeenCalledExactlyOnceWith('Debe seleccionar un distribuidor');
  expect(close).not.toHaveBeenCalled();

  componentsIn(modal, SelectInputComponent<string>)[0].data.set('001D');
  tap(modal, 'Aplicar a todos');
  expect(close).toHaveBeenCalledExactlyOnceWith('001D');
});
