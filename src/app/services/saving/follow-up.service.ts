import { inject, Injectable } from '@angular/core';
import type { PendingDraft } from '../../models/pending-change';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { generateLocalId } from '../utils/local-id';
import { ChangedElsewhere, failedRequestMessage, isSessionOver, reasonOf } from '../utils/messages';
import { saveAll } from '../utils/save-all';
import { EditDrafts } from './edit-drafts';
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

/** Steps that an expired session has stopped. */
interface InterruptedRun {
  message: string;
  followUps: FollowUp[];
  pendingDraft: PendingDraft;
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
  /** Kept for the next sign-in of the same user. The keys are local IDs. */
  private readonly interruptedRuns = new EditDrafts<InterruptedRun>().describedBy(
    (_id, { pendingDraft }) => pendingDraft,
  );

  /**
   * Runs the steps, and returns whether the org has accepted all of them. Offers no retry for steps that
   * failed because a colleague has deleted or changed the record.
   *
   * `pendingDraft` is necessary if only these steps complete the record. If the user's session expires before
   * they have ended, the list of pending changes shows the record under this name, and the steps are repeated
   * after the next sign-in.
   */
  async save(
    message: string,
    followUps: FollowUp[],
    pendingDraft?: PendingDraft,
  ): Promise<boolean> {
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
      const allFailures = [...failures.values()].flat();
      if (pendingDraft && allFailures.some(isSessionOver))
        this.interruptedRuns.update(generateLocalId(), {
          message,
          followUps: remaining,
          pendingDraft,
        });
      if (!(await this.askForRetry(failed, allFailures, !!remaining.length))) {
        this.declined = remaining;
        return false;
      }
    }
    return allAccepted;
  }

  /** Repeats the steps that an expired session has stopped. Call this after the user has signed in again. */
  async repeatInterrupted(): Promise<void> {
    for (const [id, run] of this.interruptedRuns.list()) {
      const { message, followUps, pendingDraft } = run as InterruptedRun;
      await this.save(message, followUps, pendingDraft);
      this.interruptedRuns.forget(id);
    }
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
