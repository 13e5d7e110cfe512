import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { HttpFailure, NativeHttp, type HttpRequest } from '../../device/native-http';
import { VolumenPotencial } from '../../models/potential-volume';
import { copyOf } from '../../models/record';
import { ContactDataService } from '../data/contact-data.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { failedRequest } from '../utils/messages';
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

  /** What asks the org for twins of a new record comes beside them. */
  const writes = () => request.mock.calls.filter(([{ method }]) => method !== 'GET');
  const answer = (status: number, data = '') => request.mockResolvedValue({ status, data });
  const told = failedRequest('guardar el contacto');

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
    expect(contacts.getRecordsToSync()).toEqual([]);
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
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.delete(contacts, contact, 'eliminar el contacto')).toBe(false);
    expect(contacts.getContacts()).toHaveLength(1);

    answer(204);
    expect(await saving.delete(contacts, contact, 'eliminar el contacto')).toBe(true);
    expect(contacts.getContacts()).toHaveLength(0);
  });

  it('sends a record that stands in its store already, and takes it out again when it is refused', async () => {
    const contact = Object.assign(contacts.create(), { AccountId: 'sol' });
    contacts.noteCreated(contact);
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.create(contacts, contact, '')).toBe(false);
    expect(contacts.getContacts()).toHaveLength(1);

    contact.Id = '';
    contacts.noteCreated(contact);
    answer(201, '{"id":"003B"}');
    expect(await saving.create(contacts, contact, '')).toBe(true);
    expect(writes()).toHaveLength(2);
    expect(contacts.getContactsByAccountId('sol')).toEqual([contact]);
    expect(contacts.getContactById('003B')).toBe(contact);
  });

  it('sends what was typed in a form that stays open after the creation', async () => {
    const contact = Object.assign(contacts.create(), { LastName: 'Gil', Phone: '1' });
    answer(201, '{"id":"003B"}');
    expect(await saving.create(contacts, contact, '')).toBe(true);
    contact.Phone = '2';
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.create(contacts, contact, '')).toBe(false);
    answer(204);
    expect(await saving.create(contacts, contact, '')).toBe(true);
    expect(await saving.create(contacts, contact, '')).toBe(true);
    expect(writes()).toHaveLength(3);
    expect(request).toHaveBeenLastCalledWith(
      expect.objectContaining({ method: 'PATCH', body: { Phone: '2' } }),
    );
    expect(contacts.getContacts()).toHaveLength(2);
  });

  it('refuses to create what the org has, and sends no local id', async () => {
    await expect(saving.create(contacts, contacts.getContactById('003A')!, '')).rejects.toThrow();
    const unsent = contacts.create();
    expect(await saving.update(contacts, unsent, { Phone: '1' }, '')).toBe(false);
    expect(await saving.delete(contacts, unsent, '')).toBe(false);
    expect(request).not.toHaveBeenCalled();
  });

  it('gives the stored record what was changed in a copy, once it is accepted', async () => {
    const stored = contacts.getContactById('003A')!;
    const copy = Object.assign(copyOf(stored), { Phone: '2', LastName: 'half-typed' });
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.update(contacts, copy, { Phone: '2' }, '')).toBe(false);
    expect(contacts.getContacts()).toEqual([stored]);
    expect(stored.Phone).toBe('1');

    answer(204);
    expect(await saving.update(contacts, copy, { Phone: '2' }, '')).toBe(true);
    expect(contacts.getContactById('003A')).toBe(stored);
    expect(stored).toMatchObject({ Phone: '2', LastName: 'Peña' });
  });

  it('saves records without a store by the name of their object', async () => {
    const volume = new VolumenPotencial({ KX_fld_volumen__c: 0 });
    answer(201, '{"id":"a01"}');
    expect(await saving.create('KX_obj_volPotencial__c', volume, '')).toBe(true);
    answer(204);
    expect(
      await saving.update('KX_obj_volPotencial__c', volume, { KX_fld_volumen__c: 5 }, ''),
    ).toBe(true);
    expect(volume).toMatchObject({ Id: 'a01', KX_fld_volumen__c: 5 });
    const { Id } = volume;
    const twice = [1, 2].map(() =>
      saving.delete('KX_obj_volPotencial__c', new VolumenPotencial({ Id }), ''),
    );
    expect(await Promise.all(twice)).toEqual([true, true]);
    const sent = writes().map(([{ method, body }]) => [method, body]);
    expect(sent).toEqual([
      ['POST', { KX_fld_volumen__c: 0 }],
      ['PATCH', { KX_fld_volumen__c: 5 }],
      ['DELETE', undefined],
    ]);
  });

  it('deletes a record once, however often it is asked', async () => {
    const contact = contacts.getContactById('003A')!;
    answer(204);
    const deletions = [1, 2].map(() => saving.delete(contacts, contact, ''));
    expect(await Promise.all([...deletions, saving.delete(contacts, contact, '')])).toEqual([
      true,
      true,
      true,
    ]);
    expect(request).toHaveBeenCalledTimes(1);
    expect(showToast).not.toHaveBeenCalled();
  });

  it('leaves the stores of the next user alone', async () => {
    const answers = new Subject<{ status: number; data: string }>();
    request.mockReturnValue(firstValueFrom(answers));
    const creating = saving.create(contacts, contacts.create(), '');
    await vi.waitFor(() => expect(request).toHaveBeenCalled());
    TestBed.inject(Stores).clearAll();
    answers.next({ status: 201, data: '{"id":"003B"}' });
    expect(await creating).toBe(true);
    expect(contacts.getContacts()).toEqual([]);
  });

  it('sends the saves of one record in their order, and a new one only once', async () => {
    const contact = contacts.create();
    request.mockImplementation(async ({ method }) =>
      method === 'PATCH' ? { status: 204, data: '' } : { status: 201, data: '{"id":"003B"}' },
    );
    const saves = [
      saving.create(contacts, contact, ''),
      saving.create(contacts, contact, ''),
      saving.update(contacts, contact, { Phone: '1' }, ''),
      saving.update(contacts, contact, { Phone: '2' }, ''),
    ];
    expect(await Promise.all(saves)).toEqual([true, true, true, true]);
    expect(writes().map(([{ method, url }]) => [method, url.split('/').at(-1)])).toEqual([
      ['POST', 'Contact'],
      ['PATCH', '003B'],
      ['PATCH', '003B'],
    ]);
    expect(contact.Phone).toBe('2');
    expect(contacts.getContacts()).toHaveLength(2);
  });
});
