import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../../testing/org';
import { render, tap, texts } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { ContactDataService } from '../../../../services/data/contact-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { AccountContactsPage } from './account-contacts.page';

describe('Account contacts page', () => {
  const org = useOrg();
  const openModal = vi.fn();
  let contacts: ContactDataService;
  let screen: HTMLElement;

  beforeEach(async () => {
    TestBed.inject(NotificationsService).openModal = openModal.mockReset();
    const [sol, luna] = ['Sol', 'Luna'].map((FirstName) => ({ FirstName, LastName: 'Gil' }));
    await org.client.steer({
      records: {
        Contact: [
          { ...sol, AccountId: 'bar', Id: '1' },
          { ...luna, AccountId: 'bar', Id: '2' },
          { ...luna, AccountId: 'pub', Id: '3' },
        ],
      },
    });
    contacts = TestBed.inject(ContactDataService);
    contacts.set(await org.client.records('Contact'));
  });

  function show(Id: string): void {
    const page = render(AccountContactsPage, { account: new Account({ Id }) });
    screen = page.nativeElement as HTMLElement;
  }
  const names = () => texts(screen, 'td:first-child');

  it('opens the form for new and existing contacts, and links new ones to the account', () => {
    show('none');
    expect(screen.textContent).toContain('Cree el primero con «Añadir contacto»');
    tap(screen, 'Añadir contacto');
    show('bar');
    expect(texts(screen, 'tr:last-child > td:not(.actions)')).toEqual(['Luna', 'Gil', '–', '–']);
    tap(screen, 'Editar Luna Gil');
    expect(openModal.mock.calls.map(([, { contacto }]) => contacto)).toEqual([
      expect.objectContaining({ AccountId: 'none', FirstName: '' }),
      contacts.getContactById('2'),
    ]);
  });

  it.each(Object.entries(failures).filter(([name]) => name !== 'unreadable'))(
    'keeps a contact in the list until the org has deleted it (failure: %s)',
    async (_, failure) => {
      show('bar');
      const question = '¿Seguro que quieres eliminar el contacto?: Sol Gil: Borrar: Cancelar';
      await org.answer('DELETE', failure);
      tap(screen, 'Eliminar Sol Gil');
      await org.waitForMessages(question, expect.stringContaining('eliminar el contacto'));
      expect(names()).toEqual(['Sol', 'Luna']);

      await org.client.steer({ answers: [] });
      tap(screen, 'Eliminar Sol Gil');
      await vi.waitFor(() => expect(names()).toEqual(['Luna']));
      expect((await org.client.records('Contact')).map(({ Id }) => Id)).toEqual(['2', '3']);
    },
  );

  it('does not delete a contact if the user cancels', async () => {
    TestBed.inject(NotificationsService).confirmLoss = () => Promise.resolve(false);
    show('bar');
    tap(screen, 'Eliminar Sol Gil');
    await new Promise((resolve) => setTimeout(resolve));
    expect(org.loadingTexts).toEqual([]);
    expect(names()).toEqual(['Sol', 'Luna']);
  });
});
