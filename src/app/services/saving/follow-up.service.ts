import { inject, Injectable } from '@angular/core';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { failedRequest, isSessionOver, reasonOf } from '../utils/messages';
import { saveAll } from '../utils/save-all';
import type { Task } from './saving.service';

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
    const failures: unknown[] = [];
    this.declined = [];
    const send = async () => {
      failures.length = 0;
      const note = async (failure: unknown) => failures.push(failure);
      ({ left } = await saveAll(left, ({ save }) => save(note)));
    };
    while (left.length) {
      await this.loading.during(message, send);
      if (left.length && !(await this.isToBeRepeated(left, failures))) {
        this.declined = left;
        return false;
      }
    }
    return true;
  }

  /** One question for all that failed. */
  private async isToBeRepeated(failed: FollowUp[], failures: unknown[]): Promise<boolean> {
    const names = [...new Set(failed.map(({ name }) => name))].join(', ');
    const end = failures.find(isSessionOver);
    if (end) {
      await this.notifications.showAlertAceptar('Aviso', failedRequest(`guardar ${names}`, end));
      return false;
    }
    const lines = [
      `No se ha podido guardar lo siguiente: ${names}.`,
      ...new Set(failures.map(reasonOf)),
      '¿Desea volver a intentarlo?',
    ];
    return this.notifications.showAlert('Aviso', lines.filter(Boolean).join('\n'));
  }
}
