import { inject, Injectable } from '@angular/core';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { ChangedElsewhere, failedRequestMessage, isSessionOver, reasonOf } from '../utils/messages';
import { saveAll } from '../utils/save-all';
import type { Task } from './saving.service';

/** Additional save that follows from a saved record, such as the objectives of a new visit. */
export interface FollowUp {
  /** Name of the step in an error message, with a verb: "eliminar los resultados". */
  task: string;
  /**
   * Sends the changes, and passes `task` on to `SavingService`. A retry calls this function again. It then
   * has to send the same new records, not copies.
   */
  save: (task: Task) => Promise<boolean>;
}

/** Saves the follow-ups of a saved record. If some fail, the user can retry them as often as they want. */
@Injectable({ providedIn: 'root' })
export class FollowUpService {
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  /** Failed follow-ups of the latest call that the user has not retried. Callers can save them later. */
  declined: FollowUp[] = [];

  /**
   * Saves the follow-ups, and returns whether the org has accepted all of them. Does not retry those that
   * failed because a colleague has deleted or changed the record.
   */
  async save(message: string, followUps: FollowUp[]): Promise<boolean> {
    let remaining = followUps;
    let allAccepted = true;
    const failures = new Map<FollowUp, unknown[]>();
    this.declined = [];
    const send = async () => {
      failures.clear();
      for (const followUp of remaining) failures.set(followUp, []);
      ({ failed: remaining } = await saveAll(remaining, (followUp) =>
        followUp.save(async (failure) => failures.get(followUp)!.push(failure)),
      ));
    };
    while (remaining.length) {
      await this.loading.during(message, send);
      if (!remaining.length) break;
      const failed = remaining;
      remaining = failed.filter((followUp) => isRetryable(failures.get(followUp)!));
      allAccepted &&= remaining.length === failed.length;
      if (!(await this.askForRetry(failed, [...failures.values()].flat(), !!remaining.length))) {
        this.declined = remaining;
        return false;
      }
    }
    return allAccepted;
  }

  /**
   * Asks once for all failed follow-ups whether to retry them. If no retry is possible, only shows the
   * message.
   */
  private async askForRetry(
    failed: FollowUp[],
    failures: unknown[],
    canRetry: boolean,
  ): Promise<boolean> {
    const tasks = [...new Set(failed.map(({ task }) => task))].join(', ');
    const sessionError = failures.find(isSessionOver);
    if (sessionError) {
      await this.notifications.showAlertAceptar('Aviso', failedRequestMessage(tasks, sessionError));
      return false;
    }
    const lines = [`No se ha podido completar lo siguiente: ${tasks}.`, ...failures.map(reasonOf)];
    if (canRetry) lines.push('¿Desea volver a intentarlo?');
    const message = [...new Set(lines)].filter(Boolean).join('\n');
    if (canRetry) return this.notifications.showAlert('Aviso', message);
    await this.notifications.showAlertAceptar('Aviso', message);
    return false;
  }
}

const isRetryable = (failures: unknown[]) =>
  !failures.length || failures.some((failure) => !(failure instanceof ChangedElsewhere));
