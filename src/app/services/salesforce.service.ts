import { inject, Injectable } from '@angular/core';
import {
  syncDownCase,
  syncDownMatrizDescuento,
  syncDownProfile,
  syncDownUser,
  type Download,
} from '../constants/downloads';
import { describedObjects, downloadsOf } from '../constants/first-download';
import type { SqlStatement } from '../device/sql';
import type { Row } from '../models/record';
import { AccountDataService } from './data/account-data.service';
import { ContactDataService } from './data/contact-data.service';
import { ProfileDataService } from './data/profile-data.service';
import { RecordTypeDataService } from './data/record-type-data.service';
import { SegmentacionDataService } from './data/segmentation-data.service';
import { Stores } from './data/stores';
import { UserDataService } from './data/user-data.service';
import { DatabaseService } from './database.service';
import { HttpService } from './http.service';
import { soqlText } from './utils/soql-text';

/** The org knows the user, but the application does not serve the profile. */
export class ProfileNotServed extends Error {}

/** Fills the stores at every sign-in with what the user's profile may see. */
@Injectable({ providedIn: 'root' })
export class SalesforceService {
  private readonly http = inject(HttpService);
  private readonly database = inject(DatabaseService);
  private readonly stores = inject(Stores);
  private readonly users = inject(UserDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly contacts = inject(ContactDataService);

  /** The store that takes the records of each download. Without one they reach the snapshot alone. */
  private readonly receivers: Record<
    string,
    (rows: Row[], profile: string) => void | Promise<void>
  > = {
    accounts: (rows, profile) => this.accounts.setAccounts(rows, profile),
    contacts: (rows) => this.contacts.setContacts(rows),
    recordType: (rows) => this.recordTypes.setRecordTypes(rows),
    segmentacion: (rows) => this.segmentations.setSegmentaciones(rows),
  };

  /** A different user finds every store empty. */
  setUserIdOnDataProfile(id: string): void {
    if (id !== this.users.userId) this.stores.clearAll();
    this.users.userId = id;
  }

  async getProfileAndUsers(): Promise<void> {
    const [profiles, users] = await Promise.all([
      this.http.getAll(syncDownProfile.target.query),
      this.http.getAll(syncDownUser.target.query),
    ]);
    this.profiles.setProfiles(profiles);
    this.users.setUsers(users);
    const profile = this.profiles.getMyProfile();
    if (!profile) throw new ProfileNotServed();
    this.profiles.myProfile = profile.Name;
  }

  /**
   * Asks for the descriptions of all objects and keeps them as they arrive. Only that of the
   * segmentation is waited for: the home page shows its labels at once.
   */
  async downloadAllObjectFields(): Promise<void> {
    const objects = describedObjects(this.profiles.myProfile);
    const answers = objects.map((object) => this.http.getObjectFields(object));
    await answers[objects.indexOf('KX_obj_segmentacion__c')];
  }

  /** Runs all downloads of the profile at once. One that fails leaves its store as it was. */
  async initializeData(): Promise<void> {
    const profile = this.profiles.myProfile;
    const snapshot: SqlStatement[] = [];
    await Promise.all(
      downloadsOf(profile).map(async (download) => {
        try {
          await this.run(download, profile, snapshot);
        } catch (error) {
          console.error(`la que falla es: ${download.soupName}`, error);
        }
      }),
    );
    this.writeSnapshot(snapshot);
  }

  private async run(download: Download, profile: string, snapshot: SqlStatement[]): Promise<void> {
    const first = await this.http.get(this.queryOf(download));
    const further = await this.http.getFurtherRecords(first);
    const { soupName } = download;
    this.database.fillCreateTableStatements(soupName, first.records);
    await this.receivers[soupName]?.([...first.records, ...further], profile);
    if (first.records.length)
      snapshot.push(this.database.getInsertStatement(soupName, first.records));
  }

  /** Two queries depend on the signed-in user; their definitions stay as they are. */
  private queryOf(download: Download): string {
    const { query } = download.target;
    const userId = soqlText(this.users.userId);
    if (download === syncDownCase) return `${query} WHERE CreatedById = ${userId}`;
    if (download === syncDownMatrizDescuento) return query.replace("'{userId}'", () => userId);
    return query;
  }

  /** Goes on beside the screens; a snapshot that fails stops nothing. */
  private writeSnapshot(rows: SqlStatement[]): void {
    void this.database.runTransaction(this.database.createTableStatements);
    void this.database.runBulkOperation(rows);
    this.database.createTableStatements = [];
  }
}
