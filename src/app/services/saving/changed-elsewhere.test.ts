import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { pending } from '../../../testing/pending';
import type { Contact } from '../../models/contact';
import { copyOf } from '../../models/record';
import { AccountActionPlansService } from '../data/account-action-plans.service';
import { ContactDataService } from '../data/contact-data.service';
import { EventDataService } from '../data/event-data.service';
import type { RecordStore, StoredRecord } from '../data/record-store';
import { TradeConditionDataService } from '../data/trade-condition-data.service';
import { EditDrafts } from './edit-drafts';
import { SavingService } from './saving.service';

type Store = RecordStore<StoredRecord & Record<string, unknown>>;

describe('SavingService, after a colleague has changed or deleted a record', () => {
  const org = useOrg();
  let saving: SavingService;

  beforeEach(async () => {
    await org.download();
    saving = TestBed.inject(SavingService);
  });

  it.each<[Type<unknown>, first: string, last: string, days: [string, string, string]]>([
    [
      EventDataService,
      'StartDateTime',
      'EndDateTime',
      ['2030-01-07T09:00:00.000+0000', '2030-01-07T10:00:00.000+0000', '2030-01-07T11:00:00.000Z'],
    ],
    [
      AccountActionPlansService,
      'Velmo_fld_inicio__c',
      'Velmo_fld_fin__c',
      ['2030-01-07', '2030-02-07', '2030-03-07'],
    ],
    [
      TradeConditionDataService,
      'Fecha_inicio__c',
      'Fecha_fin__c',
      ['2030-01-07', '2030-02-07', '2030-03-07'],
    ],
  ])(
    'shows the start and end that the colleague has set, instead of saving the end that the user has set (store: %o)',
    async (token, first, last, days) => {
      const store = TestBed.inject(token) as Store;
      const stored = store.list()[0];
      const edited = copyOf(stored);
      const [start, end, later] = days;
      await org.client.steer({ changes: { [store.apiName]: { [first]: start, [last]: end } } });
      const save = (changes: object) =>
        saving.update(store, Object.assign(edited, changes), changes, 'guardar');

      expect(await save({ [last]: later })).toBe(false);
      expect(await org.record(store.apiName, stored.Id)).toMatchObject({
        [first]: start,
        [last]: end,
      });
      expect(org.shownMessages).toEqual([
        expect.stringContaining('Otra persona ha cambiado las fechas'),
      ]);
      for (const record of [stored, edited])
        expect(record).toMatchObject({ [first]: start, [last]: end });
      expect(pending()).toEqual([]);

      expect(await save({ [last]: later })).toBe(true);
      expect(stored).toMatchObject({ [first]: start, [last]: later });
    },
  );

  const deleteAsColleague = async (id: string) => {
    await org.client.signIn(demoUsers[0].username, demoUsers[0].password);
    await org.client.send('DELETE', `/services/data/v53.0/sobjects/Contact/${id}`);
  };

  it('`exists` also deletes a record on the tablet if a colleague has deleted it in the org, and tells the user only once', async () => {
    const contacts = TestBed.inject(ContactDataService);
    const [deleted, other] = contacts.getContacts();
    await deleteAsColleague(deleted.Id);
    const exists = (contact: Contact) => saving.exists(contacts, contact, 'Ya no existe.');
    expect(await Promise.all([exists(deleted), exists(deleted), exists(other)])).toEqual([
      false,
      false,
      true,
    ]);
    expect(org.shownMessages).toEqual(['Ya no existe.']);
    expect(contacts.getContacts()).not.toContain(deleted);
    await org.answer('query', { drop: true });
    expect(await exists(other)).toBe(true);
  });

  it('if the user changes a record that a colleague has deleted, deletes the record and its drafts on the tablet too', async () => {
    const contacts = TestBed.inject(ContactDataService);
    const contact = contacts.getContacts()[0];
    const drafts = TestBed.runInInjectionContext(() =>
      new EditDrafts<object>().describedBy(() => ({ object: 'Contacto', name: 'Rosa' })),
    );
    drafts.update(contact.Id, { Phone: '2' });
    expect(pending()).toHaveLength(1);
    await deleteAsColleague(contact.Id);

    expect(await saving.update(contacts, contact, { LastName: 'Gil' }, 'guardar')).toBe(false);
    expect(org.shownMessages).toEqual([
      'Error en la peticion para guardar: Ya no existe: alguien lo ha eliminado.',
    ]);
    expect(contacts.getContacts()).not.toContain(contact);
    expect(pending()).toEqual([]);
  });
});
