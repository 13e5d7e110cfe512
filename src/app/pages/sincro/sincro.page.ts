import { Component, inject, signal } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';
import { LoadingModalPage } from '../../components/basics/loading-modal/loading-modal.page';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { imgSincro } from '../../constants/pictures';
import { lookup } from '../../services/data/lookup';
import { UserDataService } from '../../services/data/user-data.service';
import { ConnectionStatusEnum, NetworkService } from '../../services/screen/network.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { Stores } from '../../services/screen/stores';
import { SynchronizationService } from '../../services/session/synchronization.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';

/**
 * Page "Centro de Sincronización": changes that are only on the tablet, because the org doesn't have them
 * yet.
 */
@Component({
  selector: 'page-sincro',
  templateUrl: 'sincro.page.html',
  styleUrl: 'sincro.page.css',
  imports: [PageHeaderComponent, IonButton, IonContent, TranslatePipe],
})
export class SincroPage {
  readonly imgSincro = imgSincro;

  private readonly synchronization = inject(SynchronizationService);
  private readonly dates = inject(DateUtilsService);
  private readonly network = inject(NetworkService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly user = inject(UserDataService).getMyUser();

  /**
   * Number of times that the user has opened the page. When it increases, the list of pending changes
   * refreshes. This is necessary because the list doesn't notice all changes by itself.
   */
  private readonly viewCount = signal(0);
  readonly records = lookup(() => {
    this.viewCount();
    return this.synchronization.getPendingRecords();
  });
  readonly obtenerFecha = this.hourAndDay(this.user?.Velmo_fld_fechaHoraUltSincroCompleta__c);
  readonly obtenerFecha2 = this.hourAndDay(this.user?.Velmo_fld_fechaHoraUltimaSincronizacion__c);

  ionViewWillEnter(): void {
    this.viewCount.update((times) => times + 1);
  }

  get isOffline(): boolean {
    return this.network.networkStatus === ConnectionStatusEnum.Offline;
  }

  /**
   * Opens the dialog that shows whether changes are still being saved. There is nothing else to synchronize,
   * because every change is sent to the org as soon as the user saves it.
   */
  onManualSynch(): void {
    void this.notifications.openModal(LoadingModalPage, {}, { isReadOnly: !this.stores.isSaving });
  }

  protected hourAndDay(date?: string): string {
    return `${this.dates.getHourFromSFDate(date)} ${this.dates.getDayFromSFDate2(date)}`;
  }
}
