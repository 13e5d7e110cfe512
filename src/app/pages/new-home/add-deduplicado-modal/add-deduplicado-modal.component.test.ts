import { TestBed } from '@angular/core/testing';
import { Account } from '../../../models/account';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { AddDeduplicadoModal } from './add-deduplicado-modal.component';

it('gives back the accounts that are left, even of those with the same code', () => {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { showToast: vi.fn() } }],
  });
  const accounts = ['a', 'b', 'c'].map((Id) => new Account({ Id, Name: Id, KX_fld_id__c: '' }));
  const fixture = TestBed.createComponent(AddDeduplicadoModal);
  vi.spyOn(fixture.componentInstance, 'close').mockImplementation(dismiss);
  fixture.componentRef.setInput('accounts', accounts);
  fixture.detectChanges();
  const press = (control: string) =>
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(control)!.click();

  press('[aria-label="Eliminar b"]');
  press('ion-button');
  expect(dismiss).toHaveBeenLastCalledWith({ accounts: [accounts[0], accounts[2]], merge: true });
  press('[aria-label="Cerrar"]');
  expect(dismiss.mock.lastCall![0]).toMatchObject({ merge: false });
  expect(accounts).toHaveLength(3);
});
