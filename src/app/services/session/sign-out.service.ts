import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { AuthService } from './auth.service';
import { SynchronizationService } from './synchronization.service';

/** Signs the user out, from any page. Warns of unsaved work, which would be lost. */
@Injectable({ providedIn: 'root' })
export class SignOutService {
  private readonly auth = inject(AuthService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly synchronization = inject(SynchronizationService);
  private readonly translate = inject(TranslateService);

  get hasUnsavedWork(): boolean {
    return !!this.synchronization.getPendingRecords().length || this.stores.isSaving;
  }

  /**
   * Signs the user out if they confirm it. Returns whether they were signed out. `isConfirmed` means that the
   * user can't have tapped by mistake: the method then only asks if unsaved work would be lost.
   */
  async signOut({ isConfirmed = false } = {}): Promise<boolean> {
    if (this.stores.isSaving)
      await this.loading.during('Guardando cambios…', () => this.stores.waitForSaves());
    const confirmed = this.hasUnsavedWork
      ? await this.notifications.confirmLoss(
          this.translate.instant('header.alertTitle'),
          this.translate.instant('header.alertMessage'),
        )
      : isConfirmed ||
        (await this.notifications.showAlert(
          'Confirmación',
          '¿Estás seguro que deseas volver al login?',
        ));
    return confirmed && this.auth.logout();
  }
}
