import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular';
import { AppVersion } from '../../device/app-version';
import { NativeStore, StorageService } from '../../device/key-value';
import { DeviceScreen } from '../../device/screen';
import { SqlFiles } from '../../device/sql';
import { NetworkService } from '../screen/network.service';
import { DatabaseService } from './database.service';
import { OfflineDataBaseService } from './offline-database.service';

/** Opens the local databases when the application starts, and listens to connection changes. */
@Injectable({ providedIn: 'root' })
export class StartUpService {
  private readonly platform = inject(Platform);
  private readonly storage = inject(StorageService);
  private readonly screen = inject(DeviceScreen);
  private readonly database = inject(DatabaseService);
  private readonly files = inject(SqlFiles);
  private readonly offlineDatabase = inject(OfflineDataBaseService);
  private readonly nativeStore = inject(NativeStore);
  private readonly version = inject(AppVersion);
  private readonly network = inject(NetworkService);

  async start(): Promise<void> {
    await this.platform.ready();
    void this.initializeDb();
    await this.storage.init();
    await this.network.initializeNetworkEvents();
    await this.nativeStore.set('versionNumber', this.version.number);
    // Open "offline.db" last: if another browser tab uses this database, opening it has to wait.
    await this.createDatabase();
  }

  private async initializeDb(): Promise<void> {
    await this.database.databaseConn();
    await this.screen.hideSplash();
  }

  private async createDatabase(): Promise<void> {
    try {
      this.offlineDatabase.setDatabase(await this.files.open('offline.db'));
      await this.offlineDatabase.createTable();
    } catch (error) {
      // Some browsers can't store files. The application also works without "offline.db".
      console.error(error);
    }
  }
}
