import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { SavingService } from '../saving/saving.service';
import { Stores } from '../screen/stores';
import { ContactDataService } from './contact-data.service';
import { lookup } from './lookup';

const rows = [
  { Id: '1', AccountId: 'sol', FirstName: 'Rosa', LastName: 'Peña', Email: 'rosa@sol.example' },
  { Id: '2', AccountId: 'luna', FirstName: 'Íñigo', LastName: 'Cano' },
  { Id: '3', AccountId: 'sol', FirstName: 'Raúl', LastName: 'Marín' },
  { Id: '4', FirstName: 'Sin', LastName: 'Cuenta' },
];

describe('Contact store', () => {
  let store: ContactDataService;
  const ids = () => store.getContacts().map(({ Id }) => Id);
  const idsOf = (account: string) => store.getContactsByAccountId(account).map(({ Id }) => Id);

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2026, 2, 4, 5, 6, 7) });
    store = TestBed.inject(ContactDataService);
    store.setContacts(rows);
  });
  afterEach(() => vi.useRealTimers());

  it('finds contacts by ID and by account, in the order of the download', () => {
    expect(store.getContactById('2')?.FirstName).toBe('Íñigo');
    expect(idsOf('sol')).toEqual(['1', '3']);
    expect(store.obtenerContactosConEmailInformadoPorCuenta('sol')).toHaveLength(1);
  });

  it('finds no contact by an empty ID, and no contacts by an empty account ID', () => {
    expect(idsOf('')).toEqual([]);
    expect(store.getContactById('')).toBeUndefined();
  });

  it('creates a contact with a local ID, and adds the contact to its account only after it was saved', () => {
    const contact = store.create();
    expect(contact.Id).toMatch(/^local_\d{12}$/);
    expect(contact.attributes).toEqual({ type: 'Contact' });
    expect(ids()).toHaveLength(4);

    contact.AccountId = 'sol';
    expect(idsOf('sol')).toEqual(['1', '3']);
    store.noteCreated(contact);
    expect(idsOf('sol')).toEqual(['1', '3', contact.Id]);
    store.remove(contact);
    expect(idsOf('sol')).toEqual(['1', '3']);
  });

  it('contains a new contact only once if it was downloaded before the org has confirmed its creation', () => {
    const contact = Object.assign(store.create(), { AccountId: 'sol' });
    store.noteCreated(contact);
    store.merge([{ Id: '9', AccountId: 'sol' }]);
    contact.Id = '9';
    store.noteCreated(contact);
    expect(idsOf('sol')).toEqual(['1', '3', '9']);
    expect(store.getContactById('9')).toBe(contact);
  });

  it('finds a contact by its new account after an update', () => {
    const contact = store.getContactById('1')!;
    store.noteUpdated(contact, { AccountId: 'luna' });
    expect(store.getContactById('1')).toBe(contact);
    expect([idsOf('sol'), idsOf('luna')]).toEqual([['3'], ['1', '2']]);
  });

  it('updates signals that read contacts whenever a contact changes', () => {
    const phones = computed(() => store.getContactsByAccountId('sol').map(({ Phone }) => Phone));
    const contact = lookup(() => store.getContactById('1'));
    const phone = computed(() => contact()?.Phone);
    expect([phones(), phone()]).toEqual([['', ''], '']);
    store.noteUpdated(contact()!, { Phone: '1' });
    expect([phones(), phone()]).toEqual([['1', ''], '1']);
    store.noteCreated(Object.assign(store.create(), { AccountId: 'sol', Phone: '2' }));
    store.noteDeleted(store.getContactById('3')!);
    expect(phones()).toEqual(['1', '2']);
    store.clear();
    expect([phones(), phone()]).toEqual([[], undefined]);
  });

  it('leaves deleted contacts out of lists, but still finds them by ID', () => {
    const [rosa] = store.getContacts();
    store.noteRefused(rosa, 'deletion');
    store.noteDeleted(rosa);
    expect(idsOf('sol')).not.toContain('1');
    expect(store.getContactById('1')).toBeDefined();
    expect(store.getRecordsToSync()).toEqual([]);
  });

  it('lists contacts with rejected changes as pending, but not contacts whose changes were accepted', () => {
    const [rosa, inigo] = store.getContacts();
    store.noteRefused(rosa, 'deletion');
    store.noteRefused(inigo, 'update');
    store.noteCreated(Object.assign(store.create(), { FirstName: 'Ana', LastName: 'Gil' }));

    const pending = { object: 'Contacto', status: 'Pendiente de sincronizar' };
    const fechaCreacion = '2026-03-04T05:06:07';
    expect(store.getRecordsToSync()).toEqual([
      { ...pending, id: rosa.Id, name: 'Rosa Peña', operation: 'Borrar', fechaCreacion },
      { ...pending, id: inigo.Id, name: 'Íñigo Cano', operation: 'Modificar', fechaCreacion },
    ]);
    store.forgetRefused(rosa);
    expect(store.getRecordsToSync()).toMatchObject([{ name: 'Íñigo Cano' }]);
  });

  it('finds contacts by their account without searching all 10,000 of them, even after a change', () => {
    store.setContacts(
      Array.from({ length: 10_000 }, (_, index) => ({
        Id: `${index}`,
        AccountId: `a${index % 5000}`,
      })),
    );
    expect(idsOf('a7')).toEqual(['7', '5007']);

    let reads = 0;
    for (const contact of store.getContacts()) {
      const { AccountId } = contact;
      Object.defineProperty(contact, 'AccountId', { get: () => (reads++, AccountId) });
    }
    store.noteUpdated(store.getContactById('5007')!, { Phone: '1' });
    expect(idsOf('a7')).toEqual(['7', '5007']);
    expect(reads).toBeLessThan(10);
  });

  it('contains no contacts of the previous user after another user has signed in', () => {
    expect(idsOf('sol')).toHaveLength(2);
    TestBed.inject(Stores).clearAll();
    expect([ids(), idsOf('sol')]).toEqual([[], []]);
  });
});

describe('Contact store refresh', () => {
  const page = (...ids: string[]) => ({
    totalSize: ids.length,
    done: true,
    records: ids.map((Id) => ({ Id })),
  });
  const org = useOrg();
  let store: ContactDataService;

  beforeEach(async () => {
    store = TestBed.inject(ContactDataService);
    store.setContacts([{ Id: 'gone' }, { Id: 'local_1' }]);
    const contacts = ['1', '2', '3'].map((Id) => ({ Id, Velmo_fld_telefono2__c: `60${Id}` }));
    await org.client.steer({ records: { Contact: contacts }, pageSize: { Contact: 2 } });
  });

  it('downloads all contacts with all fields, and keeps contacts that exist only on the tablet', async () => {
    await store.refresh();
    const phones = store.getContacts().map(({ Velmo_fld_telefono2__c: phone }) => phone);
    expect(phones).toEqual(['601', '602', '603', '']);
  });

  it.each([
    ['the second page fails', '/query/01g', { status: 500, body: [] }],
    ['the response contains no contacts', 'FROM Contact', { body: { records: [], totalSize: 0 } }],
  ])('keeps the current contacts if %s', async (_, match, rule) => {
    await org.answer(match, rule);
    await store.refresh().catch(() => 'told by the caller');
    expect(store.getContacts()).toHaveLength(2);
  });

  it('keeps changes that are saved while the refresh is running', async () => {
    await store.refresh();
    const saving = TestBed.inject(SavingService);
    const [changed, deleted] = store.getContacts();
    const newContact = Object.assign(store.create(), { LastName: 'Gil' });
    await org.answer('FROM Contact', { delay: 300, body: page('1', '2', '3') });
    const refresh = store.refresh();
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(3));
    await Promise.all([
      saving.update(store, changed, { Phone: '1' }, ''),
      saving.delete(store, deleted, ''),
      saving.create(store, newContact, ''),
    ]);
    await refresh;
    expect(store.getContacts().map(({ Id, Phone }) => [Id, Phone])).toEqual([
      ['1', '1'],
      ['3', ''],
      ['local_1', ''],
      [newContact.Id, ''],
    ]);
  });

  it('does not overwrite contacts that are still being saved, and finally has the values of the latest save', async () => {
    await store.refresh();
    const saving = TestBed.inject(SavingService);
    await org.answer('sobjects/Contact', { delay: 300, times: 2 });
    const [changed, deleted] = store.getContacts();
    const saves = [
      saving.update(store, changed, { Phone: '8' }, ''),
      saving.delete(store, deleted, ''),
    ];
    await store.refresh();
    saves.push(saving.update(store, store.getContactById('1')!, { Phone: '9' }, ''));
    expect(await Promise.all(saves)).toEqual([true, true, true]);
    expect(store.getContactById('1')?.Phone).toBe('9');
    expect(store.getContactById('2')).toMatchObject({ __locally_deleted__: true });
    expect((await org.client.records('Contact'))[0]).toMatchObject({ Phone: '9' });
  });

  it('ignores a response for the previous user, and one that arrives after the response of a later refresh', async () => {
    await org.client.steer({
      answers: [{ match: 'FROM Contact', delay: 300, body: page('late'), times: 1 }],
    });
    const first = store.refresh();
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
    await store.refresh();
    await first;
    expect(store.getContactById('late')).toBeUndefined();

    const refresh = store.refresh();
    TestBed.inject(Stores).clearAll();
    await refresh;
    expect(store.getContacts()).toEqual([]);
  });
});
