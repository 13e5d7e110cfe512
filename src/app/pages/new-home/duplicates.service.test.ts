import { TestBed } from '@angular/core/testing';
import type { homeAccount } from '../../models/home-account';
import { AccountDataService } from '../../services/data/account-data.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { DuplicatesService } from './duplicates.service';

it.each([
  [1, 'Tienes que seleccionar al menos 2 cuentas'],
  [2, undefined],
  [6, undefined],
  [7, 'No se puede deduplicar más de 6 cuentas'],
])(
  'Merging %i accounts opens the dialog to review them, or shows a message: %s',
  async (count, message) => {
    const [openModal, showToast] = [vi.fn(), vi.fn()];
    TestBed.configureTestingModule({
      providers: [{ provide: NotificationsService, useValue: { openModal, showToast } }],
    });
    const ids = Array.from({ length: 8 }, (_, index) => `${index}`);
    TestBed.inject(AccountDataService).set(ids.map((Id) => ({ Id })));
    const rows = ids.map((id, index) => ({ id, value: index < count }) as homeAccount);
    await TestBed.inject(DuplicatesService).deduplicar(rows);
    expect(showToast.mock.calls).toEqual(message ? [[message]] : []);
    expect(openModal.mock.calls.map(([, { accounts }]) => accounts.length)).toEqual(
      message ? [] : [count],
    );
  },
);
