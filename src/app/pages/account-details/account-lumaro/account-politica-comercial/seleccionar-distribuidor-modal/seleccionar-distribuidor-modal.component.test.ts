import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { SelectInputComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { SeleccionarDistribuidorModalComponent } from './seleccionar-distribuidor-modal.component';

it('closes once a distributor is chosen, with its id', () => {
  const showToast = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { showToast } }],
  });
  const modal = TestBed.createComponent(SeleccionarDistribuidorModalComponent);
  const close = vi.spyOn(modal.componentInstance, 'close').mockResolvedValue();
  modal.componentRef.setInput('distribuidorSelect', [{ value: '001D', label: 'Norte' }]);
  modal.detectChanges();
  const apply = () => modal.debugElement.query(By.css('ion-button')).nativeElement.click();
  apply();
  expect(showToast).toHaveBeenCalledExactlyOnceWith('Debe seleccionar un distribuidor');
  expect(close).not.toHaveBeenCalled();

  const select = modal.debugElement.query(By.directive(SelectInputComponent));
  (select.componentInstance as SelectInputComponent<string>).data.set('001D');
  apply();
  expect(close).toHaveBeenCalledExactlyOnceWith('001D');
});
