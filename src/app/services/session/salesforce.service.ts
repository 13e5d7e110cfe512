import { inject, Injectable, Injector } from '@angular/core';
import { syncDownProfile, syncDownUser, type Download } from '../../constants/downloads';
import { describedObjects, downloadsOf } from '../../constants/first-download';
import { isStoreName } from '../../constants/store-names';
import { whenIdle } from '../../device/idle';
import type { Row } from '../../models/record';
import { AccountDownloadService } from '../accounts/account-download.service';
import { AccountDataService } from '../data/account-data.service';
import { EventDataService } from '../data/event-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { ProfileDataService } from '../data/profile-data.service';
import { UserDataService } from '../data/user-data.service';
import { WallDataService } from '../data/wall-data.service';
import { DownloadsService } from '../org/downloads.service';
import { HttpService } from '../org/http.service';
import { PicklistsService } from '../org/picklists.service';
import { Stores } from '../screen/stores';
import { queryOf } from '../utils/download-query';
import { shortId } from '../utils/short-id';
import { DatabaseService } from './database.service';
import { receivers } from './receivers';

/** Error for a user whose profile the application does not support. */
export class UnsupportedProfile extends Error {}

interface FirstPage {
  table: string;
  records: Row[];
}

/** Fills the in-memory stores at each sign-in with the data that the user's profile can access. */
@Injectable({ providedIn: 'root' })
export class SalesforceService {
  private readonly injector = inject(Injector);
  private readonly http = inject(HttpService);
  private readonly database = inject(DatabaseService);
  private readonly stores = inject(Stores);
  private readonly users = inject(UserDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly accountDownload = inject(AccountDownloadService);
  private readonly events = inject(EventDataService);
  private readonly installations = inject(ImplementacionDataService);
  private readonly walls = inject(WallDataService);
  private readonly picklists = inject(PicklistsService);
  private readonly downloads = inject(DownloadsService);

  /** ID of the user to whom the data in the in-memory stores belong. */
  private dataOwnerId = '';

  constructor() {
    this.downloads.downloadRelatedAccounts = () => this.downloadRelatedAccounts();
  }

  /** Sets the signed-in user. The in-memory stores keep their data until the user's profile is accepted. */
  setUserIdOnDataProfile(id: string): void {
    this.stores.isSignedOut = false;
    this.users.userId = id;
  }

  /**
   * Downloads the profiles and users. Clears all in-memory stores if their data belong to another user. If the
   * application does not support the user's profile, throws an error and changes nothing, so that the previous
   * user can sign in again without losing unsaved work.
   *
   * Replaces the ID of the signed-in user by that of their record, because the response to the sign-in may have
   * the short form.
   */
  async getProfileAndUsers(): Promise<void> {
    const [profiles, users] = await Promise.all([
      this.http.getAll(syncDownProfile.target.query),
      this.http.getAll(syncDownUser.target.query),
    ]);
    const user = users.find(({ Id }) => shortId(Id as string) === shortId(this.users.userId));
    const profile = profiles.find(({ Id }) => Id === user?.['ProfileId']);
    if (!user || !profile) throw new UnsupportedProfile();
    const userId = (this.users.userId = user['Id'] as string);
    if (userId !== this.dataOwnerId) this.stores.clearAll();
    this.dataOwnerId = userId;
    this.profiles.setProfiles(profiles);
    this.users.setUsers(users);
    this.profiles.myProfile = profile['Name'] as string;
  }

  /**
   * Starts to download the picklists of all objects. Waits only for those of the segmentation, because the
   * home page shows their labels immediately. Cached picklists are refreshed after `recordDownload`.
   */
  async downloadAllObjectFields(recordDownload: Promise<unknown>): Promise<void> {
    const objects = describedObjects(this.profiles.myProfile);
    const descriptions = objects.map((object) => this.picklists.download(object, recordDownload));
    await descriptions[objects.indexOf('KX_obj_segmentacion__c')];
  }

  /**
   * Runs all downloads for the user's profile at the same time. If a download fails, its in-memory store
   * keeps its previous records, and the download is repeated when a screen needs the data.
   */
  async initializeData(): Promise<void> {
    const profile = this.profiles.myProfile;
    this.downloads.forget();
    const snapshot = await Promise.all(
      downloadsOf(profile).map(async (download) => {
        const { soupName } = download;
        const run = () => this.run(download, profile);
        try {
          return await (isStoreName(soupName) ? this.downloads.run(soupName, run) : run());
        } catch (error) {
          console.error(`la que falla es: ${soupName}`, error);
          return undefined;
        }
      }),
    );
    void this.downloadRelatedAccounts();
    // Write the database file when the browser is idle, because preparing the rows would delay the next
    // screen.
    for (const page of snapshot) if (page?.records.length) whenIdle(() => this.writeSnapshot(page));
  }

  /**
   * Downloads the accounts of the user's visits, installations and messages that are outside their perimeter. After
   * the sign-in, nobody waits for them: the current page shows their names as soon as they arrive.
   */
  private async downloadRelatedAccounts(): Promise<void> {
    if (!this.downloads.isComplete('accounts')) return;
    const download = () => this.accountDownload.download(this.findRelatedAccounts());
    await this.downloads.run('relatedAccounts', download).catch(console.error);
  }

  private findRelatedAccounts(): string[] {
    const { userId } = this.users;
    const installations = this.installations.getImplementaciones();
    return [
      ...this.events.getEventsNotAnnuled(userId).map((visit) => visit.Velmo_fld_cuenta__c),
      ...this.walls.obtenerMensajesPorUsuario(userId).map((wall) => wall.Velmo_fld_cuenta__c ?? ''),
      ...installations
        .filter(({ CreatedById }) => CreatedById === userId)
        .map((installation) => installation.VELMO_fld_cuenta__c),
    ].filter((id) => !this.accounts.findInPerimeter(id));
  }

  /** Downloads the records of a store, and returns the first page. */
  private async run(download: Download, profile: string): Promise<FirstPage> {
    const { saveCount } = this.stores;
    const first = await this.http.get(queryOf(download, this.users.userId));
    const remainingRecords = await this.http.getFurtherRecords(first);
    if (saveCount !== this.stores.saveCount || this.stores.isSaving) {
      // The user may have saved something during the download, for example while a failed download was
      // repeated. Download again, because the response may not contain the change.
      await this.stores.waitForSaves();
      return this.run(download, profile);
    }
    const { soupName } = download;
    const rows = [...first.records, ...remainingRecords];
    if (soupName === 'accounts') await this.accounts.setAccounts(rows, profile);
    else if (soupName in receivers) this.injector.get(receivers[soupName]).set(rows);
    return { table: soupName, records: first.records };
  }

  /**
   * Writes the first page of a download to the database file. Doesn't wait for the result, and ignores
   * failures.
   */
  private writeSnapshot({ table, records }: FirstPage): void {
    this.database.fillCreateTableStatements(table, records);
    void this.database.runTransaction(this.database.createTableStatements);
    void this.database.runBulkOperation([this.database.getInsertStatement(table, records)]);
    this.database.createTableStatements = [];
  }
}
