import { TestBed } from '@angular/core/testing';
import { render, tap } from '../../../../testing/screen';
import { Account } from '../../../models/account';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { AddDeduplicadoModal } from './add-deduplicado-modal.component';

it('Dialog to merge duplicates: returns the accounts that the user has not removed, even if no account has a customer code', () => {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: NotificationsService, useValue: { showToast: vi.fn() } }],
  });
  const accounts = ['a', 'b', 'c'].map((Id) => new Account({ Id, Name: Id, KX_fld_id__c: '' }));
  const fixture = render(AddDeduplicadoModal, { accounts }, { close: dismiss });
  tap(fixture, 'Eliminar b');
  tap(fixture, 'Deduplicar');
  expect(dismiss).toHaveBeenLastCalledWith({ accounts: [accounts[0], accounts[2]], merge: true });
  tap(fixture, 'Cerrar');
  expect(dismiss.mock.lastCall![0]).toMatchObject({ merge: false });
  expect(accounts).toHaveLength(3);
});
