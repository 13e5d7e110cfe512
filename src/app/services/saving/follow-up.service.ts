import { inject, Injectable } from '@angular/core';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { ChangedElsewhere, failedRequest, isSessionOver, reasonOf } from '../utils/messages';
import { saveAll } from '../utils/save-all';
import type { Task } from './saving.service';

/** One thing that follows from a saved record. */
export interface FollowUp {
  /** The step in the words of a message, with a verb: "eliminar los resultados". */
  task: string;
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

  /** Tells whether the org has taken everything. What a colleague has deleted or changed is not sent again. */
  async save(message: string, followUps: FollowUp[]): Promise<boolean> {
    let left = followUps;
    let isWhole = true;
    const failures = new Map<FollowUp, unknown[]>();
    this.declined = [];
    const send = async () => {
      failures.clear();
      for (const one of left) failures.set(one, []);
      ({ left } = await saveAll(left, (one) =>
        one.save(async (failure) => failures.get(one)!.push(failure)),
      ));
    };
    while (left.length) {
      await this.loading.during(message, send);
      if (!left.length) break;
      const failed = left;
      left = failed.filter((one) => mayRepeat(failures.get(one)!));
      isWhole &&= left.length === failed.length;
      if (!(await this.isToBeRepeated(failed, [...failures.values()].flat(), !!left.length))) {
        this.declined = left;
        return false;
      }
    }
    return isWhole;
  }

  /** One question for all that failed. */
  private async isToBeRepeated(
    failed: FollowUp[],
    failures: unknown[],
    canRepeat: boolean,
  ): Promise<boolean> {
    const tasks = [...new Set(failed.map(({ task }) => task))].join(', ');
    const end = failures.find(isSessionOver);
    if (end) {
      await this.notifications.showAlertAceptar('Aviso', failedRequest(tasks, end));
      return false;
    }
    const lines = [`No se ha podido completar lo siguiente: ${tasks}.`, ...failures.map(reasonOf)];
    if (canRepeat) lines.push('¿Desea volver a intentarlo?');
    const message = [...new Set(lines)].filter(Boolean).join('\n');
    if (canRepeat) return this.notifications.showAlert('Aviso', message);
    await this.notifications.showAlertAceptar('Aviso', message);
    return false;
  }
}

const mayRepeat = (failures: unknown[]) =>
  !failures.length || failures.some((failure) => !(failure instanceof ChangedElsewhere));
