import { inject, Injectable } from '@angular/core';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { ChangedElsewhere, failedRequestMessage, isSessionOver, reasonOf } from '../utils/messages';
import { saveAll } from '../utils/save-all';
import type { Task } from './saving.service';

/** Additional step after a record was saved, such as saving the objectives of a new visit. */
export interface FollowUp {
  /** Description of the step for error messages. Starts with a verb, such as "eliminar los resultados". */
  task: string;
  /**
   * Saves the changes of this step, and passes `task` on to `SavingService`. If the user retries the step,
   * this function is called again. It then has to save the same objects as before, not copies, so that no new
   * record is created twice.
   */
  save: (task: Task) => Promise<boolean>;
}

/**
 * Runs the additional steps after a record was saved. If some fail, the user can retry them as often as they
 * want.
 */
@Injectable({ providedIn: 'root' })
export class FollowUpService {
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  /**
   * Steps of the latest `save` call that failed and that the user did not want to retry. Callers can save
   * them later.
   */
  declined: FollowUp[] = [];

  /**
   * Runs the steps, and returns whether the org has accepted all of them. Offers no retry for steps that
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
   * Asks the user a single question: whether to retry all failed steps. If no retry is possible, only tells
   * the user which steps have failed.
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
