import { TestBed } from '@angular/core/testing';
import { HttpFailure, NativeHttp, type HttpRequest } from '../device/native-http';
import { ContactDataService } from './data/contact-data.service';
import { NotificationsService } from './notifications.service';
import { SavingService } from './saving.service';

describe('saving', () => {
  const request = vi.fn<(sent: HttpRequest) => Promise<{ status: number; data: string }>>();
  const showToast = vi.fn();
  let contacts: ContactDataService;
  let saving: SavingService;

  beforeEach(() => {
    vi.spyOn(console, 'error').mockReturnValue();
    request.mockReset();
    showToast.mockReset();
    TestBed.configureTestingModule({
      providers: [
        { provide: NativeHttp, useValue: { request } },
        { provide: NotificationsService, useValue: { showToast } },
      ],
    });
    contacts = TestBed.inject(ContactDataService);
    saving = TestBed.inject(SavingService);
    contacts.setContacts([{ Id: '003A', LastName: 'Peña', Phone: '1' }]);
  });

  const answer = (status: number, data = '') => request.mockResolvedValue({ status, data });
  const told =
    'Error en la peticion para guardar el contacto, por favor compruebe su conexión o vuelva a intentarlo más tarde.';

  it('creates without a local id or flag, and takes the id of the org', async () => {
    answer(201, '{"id":"003B","success":true}');
    const contact = Object.assign(contacts.create(), { LastName: 'Gil' });
    expect(await saving.create(contacts, contact, 'guardar el contacto')).toBe(true);

    const { method, url, body } = request.mock.calls[0][0];
    expect([method, url.split('/services')[1]]).toEqual(['POST', '/data/v53.0/sobjects/Contact']);
    expect(body).toMatchObject({ LastName: 'Gil', Receptor_de_email__c: false });
    expect(
      Object.keys(body as object).filter((key) => /^Id$|^_|attributes|fechaC/.test(key)),
    ).toEqual([]);
    expect(contacts.getContactById('003B')).toBe(contact);
    expect(contacts.getRecordsToSync()).toHaveLength(1);
  });

  it.each([
    ['a refusal', () => request.mockRejectedValue(new HttpFailure(400, '[]'))],
    ['no answer', () => request.mockRejectedValue(new HttpFailure(0, ''))],
    ['an unreadable answer', () => answer(200, '<html>')],
    ['an answer without an id', () => answer(200, '{}')],
  ])('keeps a new record out of its store after %s', async (_, prepare) => {
    prepare();
    const contact = contacts.create();
    expect(await saving.create(contacts, contact, 'guardar el contacto')).toBe(false);
    expect(contacts.getContacts()).toHaveLength(1);
    expect(contact.Id).toMatch(/^local/);
    expect(showToast).toHaveBeenCalledExactlyOnceWith(told);
  });

  it('sends the changed fields alone, and changes the record once they are accepted', async () => {
    const contact = contacts.getContactById('003A')!;
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.update(contacts, contact, { Phone: '2' }, 'guardar el contacto')).toBe(
      false,
    );
    expect(contact.Phone).toBe('1');
    expect(contacts.getRecordsToSync()).toMatchObject([{ operation: 'Modificar' }]);

    answer(204);
    expect(await saving.update(contacts, contact, { Phone: '2' }, 'guardar el contacto')).toBe(
      true,
    );
    expect(contact.Phone).toBe('2');
    expect(request).toHaveBeenLastCalledWith(
      expect.objectContaining({ method: 'PATCH', body: { Phone: '2' } }),
    );
  });

  it('deletes in the org first', async () => {
    const contact = contacts.getContactById('003A')!;
    request.mockRejectedValueOnce(new HttpFailure(404, '[]'));
    expect(await saving.delete(contacts, contact, 'eliminar el contacto')).toBe(false);
    expect(contacts.getContacts()).toHaveLength(1);

    answer(204);
    expect(await saving.delete(contacts, contact, 'eliminar el contacto')).toBe(true);
    expect(contacts.getContacts()).toHaveLength(0);
  });

  it('sends the saves of one record in their order, and a new one only once', async () => {
    const contact = contacts.create();
    answer(201, '{"id":"003B"}');
    const saves = [
      saving.create(contacts, contact, ''),
      saving.create(contacts, contact, ''),
      saving.update(contacts, contact, { Phone: '1' }, ''),
      saving.update(contacts, contact, { Phone: '2' }, ''),
    ];
    expect(await Promise.all(saves)).toEqual([true, true, true, true]);
    expect(request.mock.calls.map(([{ method, url }]) => [method, url.split('/').at(-1)])).toEqual([
      ['POST', 'Contact'],
      ['PATCH', '003B'],
      ['PATCH', '003B'],
    ]);
    expect(contact.Phone).toBe('2');
    expect(contacts.getContacts()).toHaveLength(2);
  });
});
