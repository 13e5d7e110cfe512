/*
 * Runs the saving service with its real collaborators, and replaces only the native HTTP layer and
 * the notifications. A save therefore takes its full path: through the queue of its record to a
 * request, and from the answer back to the contacts in memory. The cases program the answers
 * first, then save, and finally check the requests, the store and the returned boolean. The two
 * mocks are shared by all cases and reset before each one, while the services come from a newly
 * configured test module.
 */
import { TestBed } from '@angular/core/testing';
import { HttpFailure, NativeHttp, type HttpRequest } from '../../device/native-http';
import { VolumenPotencial } from '../../models/potential-volume';
import { copyOf } from '../../models/record';
import { ContactDataService } from '../data/contact-data.service';
import { NotificationsService } from '../screen/notifications.service';
import { failedRequestMessage } from '../utils/messages';
import { SavingService } from './saving.service';

describe('SavingService', () => {
  const request = vi.fn<(sent: HttpRequest) => Promise<{ status: number; data: string }>>();
  const showToast = vi.fn();
  let contacts: ContactDataService;
  let saving: SavingService;

  beforeEach(() => {
    // A failed save logs its error to the console, so the expected failures would otherwise fill
    // the test output.
    vi.spyOn(console, 'error').mockReturnValue();
    // The mocks are created once for the whole suite. Without a reset, calls and unused one-time
    // answers of one case would distort the request counts of the next.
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
    // This is the only contact at the start. The expected store sizes build on it: 1 after a
    // rejected creation, 2 after a successful one.
    contacts.setContacts([{ Id: '003A', LastName: 'Peña', Phone: '1' }]);
  });

  /**
   * Returns the requests that change data. Leaves out the queries that look for duplicates of new records.
   */
  const writes = () => request.mock.calls.filter(([{ method }]) => method !== 'GET');
  // Sets a lasting answer that every later request gets, including reads. An answer queued with a
  // `Once` method is used up before it.
  const answer = (status: number, data = '') => request.mockResolvedValue({ status, data });
  const errorMessage = failedRequestMessage('guardar el contacto');

  it('sends a new record without the fields that only exist on the tablet, and then gives it the ID from the org', async () => {
    answer(201, '{"id":"003B","success":true}');
    const contact = Object.assign(contacts.create(), { LastName: 'Gil' });
    expect(await saving.create(contacts, contact, 'guardar el contacto')).toBe(true);

    // The first request is already the POST, so no query may precede the first attempt to create a
    // record.
    const { method, url, body } = request.mock.calls[0][0];
    expect([method, url.split('/services')[1]]).toEqual(['POST', '/data/v53.0/sobjects/Contact']);
    // `false` counts as a value and has to be sent, unlike a field without a value.
    expect(body).toMatchObject({ LastName: 'Gil', Receptor_de_email__c: false });
    expect(
      Object.keys(body as object).filter((key) => /^Id$|^_|attributes|fechaC/.test(key)),
    ).toEqual([]);
    // `toBe` checks identity: the store has to hold the caller's own object, and find it by the ID
    // that replaced the local one.
    expect(contacts.getContactById('003B')).toBe(contact);
    expect(contacts.getRecordsToSync()).toEqual([]);
  });

  // The two rejections are lasting, so a follow-up query to the org fails as well and can't turn
  // the result into a success.
  it.each([
    ['a rejection', () => request.mockRejectedValue(new HttpFailure(400, '[]'))],
    ['a lost connection', () => request.mockRejectedValue(new HttpFailure(0, ''))],
    ['an unreadable response', () => answer(200, '<html>')],
    ['a response without an ID', () => answer(200, '{}')],
  ])(
    'does not add a new record to the in-memory store if the request ends with %s',
    async (_, prepare) => {
      prepare();
      const contact = contacts.create();
      expect(await saving.create(contacts, contact, 'guardar el contacto')).toBe(false);
      expect(contacts.getContacts()).toHaveLength(1);
      // The local ID has to survive the failure, because `create` relies on it to treat a retry as
      // a new record.
      expect(contact.Id).toMatch(/^local/);
      expect(showToast).toHaveBeenCalledExactlyOnceWith(errorMessage);
    },
  );

  it('sends only changed fields, and updates the in-memory store after the org has accepted them', async () => {
    const contact = contacts.getContactById('003A')!;
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.update(contacts, contact, { Phone: '2' }, 'guardar el contacto')).toBe(
      false,
    );
    expect(contact.Phone).toBe('1');
    // The rejected update leaves the old phone number in place but marks the contact as pending.
    expect(contacts.getRecordsToSync()).toMatchObject([{ operation: 'Modificar' }]);

    answer(204);
    expect(await saving.update(contacts, contact, { Phone: '2' }, 'guardar el contacto')).toBe(
      true,
    );
    expect(contact.Phone).toBe('2');
    // The retry sends a request only because the store still has '1'. If the rejected '2' had been
    // stored, `update` would find no change and report success without a PATCH.
    expect(request).toHaveBeenLastCalledWith(
      expect.objectContaining({ method: 'PATCH', body: { Phone: '2' } }),
    );
  });

  it('recognizes after a lost response that the org has saved the changes, even if it stores them in another form', async () => {
    const contact = contacts.getContactById('003A')!;
    const save = () =>
      saving.update(
        contacts,
        contact,
        { Email: 'Rosa@Bar.es', Velmo_fld_fechaAlta__c: '2026-05-01T10:00:00' },
        'guardar el contacto',
      );
    // The one-time failure with status 0 hits the PATCH. The read that then checks what the org
    // has gets this row.
    const storedRow = (row: object) => {
      request.mockRejectedValueOnce(new HttpFailure(0, ''));
      answer(200, JSON.stringify({ totalSize: 1, records: [row] }));
    };
    // The email differs only in case, so the date decides: 2025-05-01 is not the day that was
    // sent, and the save counts as failed. In the next row, 2026-05-01 matches the sent date and
    // time.
    storedRow({ Email: 'rosa@bar.es', Velmo_fld_fechaAlta__c: '2025-05-01' });
    expect(await save()).toBe(false);
    storedRow({ Email: 'rosa@bar.es', Velmo_fld_fechaAlta__c: '2026-05-01' });
    expect(await save()).toBe(true);
  });

  it('removes a record from the in-memory store only after the org has deleted it', async () => {
    const contact = contacts.getContactById('003A')!;
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.delete(contacts, contact, 'eliminar el contacto')).toBe(false);
    expect(contacts.getContacts()).toHaveLength(1);

    answer(204);
    // A retry sends a new request because a failed deletion is not remembered, whereas a running
    // or successful one is.
    expect(await saving.delete(contacts, contact, 'eliminar el contacto')).toBe(true);
    expect(contacts.getContacts()).toHaveLength(0);
  });

  it('also creates a record that a screen has already added to the in-memory store, and removes it from there if the org rejects it', async () => {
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
    // `create` notes the record in the store although the screen has already done so. It must
    // still appear only once under its account.
    expect(contacts.getContactsByAccountId('sol')).toEqual([contact]);
    expect(contacts.getContactById('003B')).toBe(contact);
  });

  it('sends only the latest changes if a form stays open after it has created a record', async () => {
    const contact = Object.assign(contacts.create(), { LastName: 'Gil', Phone: '1' });
    answer(201, '{"id":"003B"}');
    expect(await saving.create(contacts, contact, '')).toBe(true);
    contact.Phone = '2';
    request.mockRejectedValueOnce(new HttpFailure(400, '[]'));
    expect(await saving.create(contacts, contact, '')).toBe(false);
    answer(204);
    expect(await saving.create(contacts, contact, '')).toBe(true);
    expect(await saving.create(contacts, contact, '')).toBe(true);
    // The three writes are the POST, the rejected PATCH and the accepted PATCH. The last call
    // finds nothing left to send, yet returns true.
    expect(writes()).toHaveLength(3);
    expect(request).toHaveBeenLastCalledWith(
      expect.objectContaining({ method: 'PATCH', body: { Phone: '2' } }),
    );
    // A rejected change must not remove the contact, because the org already has it. Only a
    // rejected creation does that.
    expect(contacts.getContacts()).toHaveLength(2);
  });

  it('does not create a record that the org already has, nor change or delete one that the org does not have yet', async () => {
    // This check runs outside the error handling of `attempt`, so the promise rejects. The missing
    // org ID in the next two calls is caught there and gives false.
    await expect(saving.create(contacts, contacts.getContactById('003A')!, '')).rejects.toThrow();
    const unsent = contacts.create();
    expect(await saving.update(contacts, unsent, { Phone: '1' }, '')).toBe(false);
    expect(await saving.delete(contacts, unsent, '')).toBe(false);
    expect(request).not.toHaveBeenCalled();
  });

  it('updates the stored record with the changes of an edited copy, but only after the org has accepted them', async () => {
    const stored = contacts.getContactById('003A')!;
    // The last name is edited in the copy but not passed to `update`, so it must reach neither the
    // org nor the stored record.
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

  it('saves records that have no in-memory store if it gets the name of their object in the org', async () => {
    const volume = new VolumenPotencial({ KX_fld_volumen__c: 0 });
    answer(201, '{"id":"a01"}');
    expect(await saving.create('KX_obj_volPotencial__c', volume, '')).toBe(true);
    answer(204);
    expect(
      await saving.update('KX_obj_volPotencial__c', volume, { KX_fld_volumen__c: 5 }, ''),
    ).toBe(true);
    expect(volume).toMatchObject({ Id: 'a01', KX_fld_volumen__c: 5 });
    const { Id } = volume;
    // Two separate objects share one ID. The queue is kept per object and would let both through,
    // so the single DELETE shows that deletions are matched by ID.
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

  it('sends only one request if a record is deleted several times', async () => {
    const contact = contacts.getContactById('003A')!;
    answer(204);
    // No call is awaited before the next one starts, so all three share the promise of the first
    // deletion.
    const deletions = [1, 2].map(() => saving.delete(contacts, contact, ''));
    expect(await Promise.all([...deletions, saving.delete(contacts, contact, '')])).toEqual([
      true,
      true,
      true,
    ]);
    expect(request).toHaveBeenCalledTimes(1);
    expect(showToast).not.toHaveBeenCalled();
  });

  it('sends the saves of one record in order, and creates a new record only once', async () => {
    const contact = contacts.create();
    request.mockImplementation(async ({ method }) =>
      method === 'PATCH' ? { status: 204, data: '' } : { status: 201, data: '{"id":"003B"}' },
    );
    // All four saves start while the contact still has its local ID. The second creation checks
    // the ID only when its turn comes, finds 003B and sends no POST.
    const saves = [
      saving.create(contacts, contact, ''),
      saving.create(contacts, contact, ''),
      saving.update(contacts, contact, { Phone: '1' }, ''),
      saving.update(contacts, contact, { Phone: '2' }, ''),
    ];
    expect(await Promise.all(saves)).toEqual([true, true, true, true]);
    // The last part of each URL shows the order: both updates address 003B, an ID that exists only
    // after the POST was answered.
    expect(writes().map(([{ method, url }]) => [method, url.split('/').at(-1)])).toEqual([
      ['POST', 'Contact'],
      ['PATCH', '003B'],
      ['PATCH', '003B'],
    ]);
    expect(contact.Phone).toBe('2');
    expect(contacts.getContacts()).toHaveLength(2);
  });
});
