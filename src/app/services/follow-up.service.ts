import { inject, Injectable } from '@angular/core';
import { LoadingService } from './loading.service';
import { NotificationsService } from './notifications.service';
import type { Task } from './saving.service';
import { saveAll } from './utils/save-all';
import { failedRequest, isSessionOver, withReason } from './utils/messages';

/** One thing that follows from a saved record. */
export interface FollowUp {
  /** As the user reads it, with its article. */
  name: string;
  /**
   * Saves it, and hands the task on to `SavingService`. After a failure it is called again: new records are
   * to be the same then.
   */
  save: (task: Task) => Promise<boolean>;
}

/** Saves what follows from a saved record, and sends again what failed for as long as the user wishes it. */
@Injectable({ providedIn: 'root' })
export class FollowUpService {
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  /** What the user did not wish to send again, of the last that followed from a record. It can be saved later. */
  declined: FollowUp[] = [];

  /** Tells whether the org has taken everything. */
  async save(message: string, followUps: FollowUp[]): Promise<boolean> {
    let left = followUps;
    let reason: unknown;
    this.declined = [];
    const send = async () => {
      ({ left, reason } = await saveAll(left, ({ save }, task) => save(task)));
    };
    while (left.length) {
      await this.loading.during(message, send);
      if (left.length && !(await this.isToBeRepeated(left, reason))) {
        this.declined = left;
        return false;
      }
    }
    return true;
  }

  /** One question for all that failed. */
  private async isToBeRepeated(failed: FollowUp[], reason: unknown): Promise<boolean> {
    const names = [...new Set(failed.map(({ name }) => name))].join(', ');
    if (!isSessionOver(reason))
      return this.notifications.showAlert(
        'Aviso',
        withReason(`No se ha podido guardar lo siguiente: ${names}.`, reason) +
          '\n¿Desea volver a intentarlo?',
      );
    await this.notifications.showAlertAceptar('Aviso', failedRequest(`guardar ${names}`, reason));
    return false;
  }
}
