import { inject, Injectable } from '@angular/core';
import { AlertController } from '@ionic/angular';
import type { Account } from '../../../models/account';
import { AlertAnswer, canSetAnswer, type Alerta } from '../../../models/alert';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { formClass } from '../../../services/screen/page-dialogs.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import { saveAll } from '../../../services/utils/save-all';
import { AlertClosingService } from '../../../services/visits/alert-closing.service';

/** Closes all alerts of a point of sale that the user does not want to visit, including visit reminders. */
@Injectable({ providedIn: 'root' })
export class ReminderRemovalService {
  private readonly controller = inject(AlertController);
  private readonly alertas = inject(AlertasDataService);
  private readonly alertClosing = inject(AlertClosingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);

  /**
   * Asks the user for a comment, and closes the alerts of the point of sale. Resolves after the dialog has
   * closed.
   */
  async remove({ Id }: Account): Promise<void> {
    const dialog = await this.notifications.open(this, () =>
      this.controller.create({
        header: 'Eliminar Alerta',
        message: 'Comentario por el que desea eliminar',
        cssClass: ['loss', formClass],
        inputs: [{ name: 'comentario', placeholder: 'Introduce aqui tu comentario' }],
        buttons: [
          { text: 'Cancelar', role: 'cancel' },
          {
            text: 'Aceptar',
            // If this function returns false, the dialog stays open and keeps the user's comment.
            handler: ({ comentario }: { comentario: string }) => this.closeAlerts(Id, comentario),
          },
        ],
      }),
    );
    await dialog?.onDidDismiss();
  }

  /**
   * Closes all alerts of the point of sale, not only its visit reminders. If some of them can't be closed,
   * tells the user and returns false.
   */
  private closeAlerts(pdv: string, comentario: string): Promise<boolean> {
    return this.loading.during('Eliminando alertas', async () => {
      const alertas = this.alertas.getAlertas().filter((alerta) => alerta.Velmo_fld_pdv__c === pdv);
      const { failed, reason } = await saveAll(alertas, async (alerta, task) => {
        const changes: Partial<Alerta> = {
          Velmo_fld_comentarioAlerta__c: comentario,
          Velmo_fld_alertaActiva__c: false,
        };
        if (canSetAnswer(alerta)) changes.Velmo_fld_seleccionarRespuesta__c = AlertAnswer.Removed;
        const isClosed = await this.alertClosing.answer(alerta, changes, task);
        // The dialog keeps the user's comment for a retry, so these changes are not pending.
        if (!isClosed) this.saving.discardRejected(this.alertas, alerta, changes);
        return isClosed;
      });
      if (failed.length)
        await this.notifications.showToast(failedRequestMessage('eliminar la alerta', reason));
      return !failed.length;
    });
  }
}
