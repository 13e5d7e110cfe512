import { Component, inject } from '@angular/core';
import { IonApp, IonRouterOutlet, Platform } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { AppVersion } from './device/app-version';
import { NativeStore, StorageService } from './device/key-value';
import { DeviceScreen } from './device/screen';
import { SqlFiles } from './device/sql';
import { DatabaseService } from './services/database.service';
import { NetworkService } from './services/network.service';
import { OfflineDataBaseService } from './services/offline-database.service';

/** The shell around every screen, and the start of what the tablet keeps. */
@Component({
  selector: 'app-root',
  template: '<ion-app><ion-router-outlet /></ion-app>',
  imports: [IonApp, IonRouterOutlet],
})
export class AppComponent {
  private readonly platform = inject(Platform);
  private readonly storage = inject(StorageService);
  private readonly screen = inject(DeviceScreen);
  private readonly database = inject(DatabaseService);
  private readonly files = inject(SqlFiles);
  private readonly offlineDatabase = inject(OfflineDataBaseService);
  private readonly nativeStore = inject(NativeStore);
  private readonly version = inject(AppVersion);
  private readonly network = inject(NetworkService);

  constructor() {
    inject(TranslateService).use('es');
    this.initializeApp().catch((error) => console.error(error));
  }

  private async initializeApp(): Promise<void> {
    await this.platform.ready();
    void this.database.databaseConn().then(() => this.screen.hideSplash());
    await this.storage.init();
    await this.screen.styleStatusBar();
    await this.createDatabase();
  }

  private async createDatabase(): Promise<void> {
    this.offlineDatabase.setDatabase(await this.files.open('offline.db'));
    await this.offlineDatabase.createTable();
    await this.network.initializeNetworkEvents();
    await this.nativeStore.set('versionNumber', this.version.number);
  }
}
