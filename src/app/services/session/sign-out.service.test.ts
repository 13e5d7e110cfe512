import { TestBed } from '@angular/core/testing';
import type { Contact } from '../../models/contact';
import { ContactDataService } from '../data/contact-data.service';
import { EditDrafts } from '../saving/edit-drafts';
import { NotificationsService } from '../screen/notifications.service';
import { AuthService } from './auth.service';
import { SignOutService } from './sign-out.service';

const showAlert = vi.fn();
const confirmLoss = vi.fn();
const logout = vi.fn();
let signOutService: SignOutService;

beforeEach(() => {
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: NotificationsService, useValue: { showAlert, confirmLoss } },
      { provide: AuthService, useValue: { logout } },
    ],
  });
  signOutService = TestBed.inject(SignOutService);
});

it.each([
  [
    'an unsaved text',
    () =>
      TestBed.runInInjectionContext(() =>
        new EditDrafts<Contact>().describedBy(() => ({ object: 'Contacto', name: 'Rosa' })),
      ).update('003A', { Phone: '600' }),
  ],
  ['a rejected change', () => TestBed.inject(ContactDataService).set([{ __local__: true }])],
])(
  'The sign-out warns of %s, even if the user has already confirmed that they want to sign out',
  async (_, createUnsavedWork) => {
    createUnsavedWork();
    for (const isConfirmed of [false, true]) {
      confirmLoss.mockResolvedValueOnce(false);
      await signOutService.signOut({ isConfirmed });
      expect(confirmLoss).toHaveBeenLastCalledWith(
        '¿Seguro que deseas salir de Velmo?',
        'Tienes registros pendientes de sincronizar, si sales se perderán',
      );
    }
    expect(logout).not.toHaveBeenCalled();
    confirmLoss.mockResolvedValueOnce(true);
    await signOutService.signOut();
    expect(logout).toHaveBeenCalledOnce();
  },
);

it('The sign-out does not warn of data loss if there is no unsaved work', async () => {
  showAlert.mockResolvedValueOnce(false);
  await signOutService.signOut();
  expect(showAlert).toHaveBeenLastCalledWith('Confirmación', expect.any(String));
  expect(logout).not.toHaveBeenCalled();
  await signOutService.signOut({ isConfirmed: true });
  expect(showAlert).toHaveBeenCalledOnce();
  expect(logout).toHaveBeenCalledOnce();
});
