import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { syncDownContacts } from '../../constants/downloads';
import { downloadsOf } from '../../constants/first-download';
import { AccountDataService } from '../data/account-data.service';
import { ContactDataService } from '../data/contact-data.service';
import type { RecordStore, StoredRecord } from '../data/record-store';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { HttpService } from '../org/http.service';
import { EditDrafts } from '../saving/edit-drafts';
import { SavingService } from '../saving/saving.service';
import { queryOf } from '../utils/download-query';
import { receivers } from './receivers';
import { SalesforceService, UnsupportedProfile } from './salesforce.service';

/** Downloads without an in-memory store. They are only written to the database file. */
const downloadsWithoutStore = ['CierreDeTransmisiones', 'complementosVisita'];

describe('Sign-in download', () => {
  const org = useOrg();

  const sizeOf = (soup: string) =>
    (TestBed.inject(receivers[soup]) as RecordStore<StoredRecord>).list().length;

  it.each(demoUsers)(
    'stores all downloaded records for a user with the profile $profile',
    async (user) => {
      await org.signIn(user);
      await org.download();

      const http = TestBed.inject(HttpService);
      const { userId } = TestBed.inject(UserDataService);
      for (const download of downloadsOf(user.profile)) {
        const { soupName } = download;
        if (downloadsWithoutStore.includes(soupName)) continue;
        const rows = await http.getAll(queryOf(download, userId));
        expect(rows.length, soupName).toBeGreaterThan(0);
        const size =
          soupName === 'accounts'
            ? TestBed.inject(AccountDataService).getAccounts().length
            : sizeOf(soupName);
        // These stores also get records of distributors, or of accounts outside the user's perimeter.
        if (['accounts', 'segmentacion', 'distribuidores'].includes(soupName))
          expect(size, soupName).toBeGreaterThanOrEqual(rows.length);
        else expect(size, soupName).toBe(rows.length);
      }
    },
  );

  it("uses the ID from the user's record, even if the response to the sign-in has the short form", async () => {
    const users = TestBed.inject(UserDataService);
    const { userId } = users;
    expect(userId).toHaveLength(18);
    TestBed.inject(SalesforceService).setUserIdOnDataProfile(userId.slice(0, 15));
    await org.download();
    expect(users.userId).toBe(userId);
    expect(users.getMyUser()?.Username).toBe(demoUsers[0].username);
  });

  it('keeps the contacts of the previous download if a new one fails', async () => {
    await org.download();
    const contacts = sizeOf('contacts');
    await org.answer('FROM Contact', { status: 500, body: [] });
    await TestBed.inject(SalesforceService).initializeData();
    expect(sizeOf('contacts')).toBe(contacts);
  });

  it('clears all stores when another user signs in, but only after their profile was accepted', async () => {
    await org.download();
    const filledStores = () => Object.keys(receivers).filter((soup) => sizeOf(soup));
    const previousStores = filledStores();
    const drafts = TestBed.runInInjectionContext(() => new EditDrafts<object>());
    drafts.update('visit', { Description: 'Pide otra carta' });
    const salesforce = TestBed.inject(SalesforceService);

    await org.signIn(demoUsers[1]);
    await org.answer('FROM Profile', { status: 500 });
    await expect(salesforce.getProfileAndUsers()).rejects.toThrow();
    await org.answer('FROM Profile', { status: 200, body: { totalSize: 0, records: [] } });
    await expect(salesforce.getProfileAndUsers()).rejects.toThrow(UnsupportedProfile);
    await org.client.steer({ answers: [] });
    await org.signIn(demoUsers[0]);
    await salesforce.getProfileAndUsers();
    expect(filledStores()).toEqual(previousStores);
    expect(drafts.has('visit')).toBe(true);

    await org.signIn(demoUsers[1]);
    await salesforce.getProfileAndUsers();
    expect(filledStores()).toEqual([]);
    expect(drafts.has('visit')).toBe(false);
  });

  it('repeats the download of the contacts if the user has saved a contact before the response arrived', async () => {
    await org.answer('FROM Contact', { drop: true, times: 1 });
    await org.download();
    await org.answer('FROM Contact', { delay: 100, times: 1 });
    const retry = TestBed.inject(DownloadsService).ensureComplete('contacts');
    const contacts = TestBed.inject(ContactDataService);
    const contact = Object.assign(contacts.create(), { LastName: 'Sanz' });
    await TestBed.inject(SavingService).create(contacts, contact, 'guardar el contacto');
    expect(await retry).toBe(true);
    const contactRequests = (await org.client.requests()).filter(({ url }) =>
      url.includes(syncDownContacts.target.query),
    );
    expect(contactRequests).toHaveLength(2);
    expect(contacts.getContactById(contact.Id!)?.LastName).toBe('Sanz');
  });

  it('ignores late responses for the previous user, and stops work that was waiting for these responses', async () => {
    const downloads = TestBed.inject(DownloadsService);
    await org.answer('FROM Contact', { drop: true });
    await org.download();
    await org.answer('FROM Contact', { delay: 2000 });
    const previousResult = downloads.ensureComplete('contacts');
    await vi.waitFor(async () => expect(await org.client.requests()).toHaveLength(1));
    await org.answer('FROM Contact', { drop: true });
    await org.signOut();
    await org.signIn(demoUsers[1]);
    await org.download();
    expect(await previousResult).toBeUndefined();
    expect(org.shownMessages).toEqual([]);
    expect(downloads.missing()).toEqual(['contacts']);
    expect(sizeOf('contacts')).toBe(0);
  });
});
