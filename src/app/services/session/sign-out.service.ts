import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { AuthService } from './auth.service';
import { SynchronizationService } from './synchronization.service';

/** The way out, from wherever the user asks for it. What the tablet alone has would be lost: he is warned of it. */
@Injectable({ providedIn: 'root' })
export class SignOutService {
  private readonly auth = inject(AuthService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly synchronization = inject(SynchronizationService);
  private readonly translate = inject(TranslateService);

  get wouldLose(): boolean {
    return !!this.synchronization.getPendingRecords().length || !!this.stores.inSaving.size;
  }

  /** Where nothing would be lost, the user is asked only if he may have tapped by mistake. */
  async signOut({ isSure = false } = {}): Promise<boolean> {
    if (this.stores.inSaving.size)
      await this.loading.during('Guardando cambios…', () => this.stores.saved());
    const confirmed = this.wouldLose
      ? await this.notifications.confirmLoss(
          this.translate.instant('header.alertTitle'),
          this.translate.instant('header.alertMessage'),
        )
      : isSure ||
        (await this.notifications.showAlert(
          'Confirmación',
          '¿Estás seguro que deseas volver al login?',
        ));
    return confirmed && this.auth.logout();
  }
}
