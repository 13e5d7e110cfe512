import { inject, Injectable, signal } from '@angular/core';
import { pendingRow, type PendingDraft, type SincroRecord } from '../../models/pending-change';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { PagesService } from '../screen/pages.service';
import { Stores } from '../screen/stores';
import { DateUtilsService } from '../utils/date-utils.service';
import { ChangedElsewhere, failedRequestMessage, isSessionOver, reasonOf } from '../utils/messages';
import { saveAll } from '../utils/save-all';
import type { Task } from './saving.service';

/** Additional step after a record was saved, such as saving the objectives of a new visit. */
export interface FollowUp {
  /** Description of the step for error messages. Starts with a verb, such as "eliminar los resultados". */
  task: string;
  /**
   * Saves the changes of this step, and passes `task` on to `SavingService`. If the step is repeated, this
   * function is called again. It then has to save the same objects as before, not copies, so that no new
   * record is created twice.
   */
  save: (task: Task) => Promise<boolean>;
}

/** Steps that complete a record, such as the objectives of a new visit. */
interface Run {
  message: string;
  /** Steps that the org has not accepted yet. */
  remaining: FollowUp[];
  /** Name of the record in the list of pending changes, if an expired session has stopped the steps. */
  pendingDraft?: PendingDraft;
  startTime: string;
  isInterrupted: boolean;
  /** Resolves when the steps have ended or were interrupted. */
  result?: Promise<boolean>;
}

/**
 * Runs the additional steps after a record was saved. If some fail, the user can retry them as often as they
 * want.
 */
@Injectable({ providedIn: 'root' })
export class FollowUpService {
  private readonly dates = inject(DateUtilsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  /**
   * Steps of the latest `save` call that failed and that the user did not want to retry. Callers can save
   * them later.
   */
  declined: FollowUp[] = [];
  /** Runs that have not ended, for the next sign-in of the same user if their session expires. */
  private readonly unfinishedRuns = signal<readonly Run[]>([]);

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.unfinishedRuns.set([]);
  }

  getUnsavedInput(): SincroRecord[] {
    return this.unfinishedRuns()
      .filter(({ isInterrupted }) => isInterrupted)
      .map(({ pendingDraft, startTime }) => pendingRow(pendingDraft!, startTime));
  }

  /**
   * Runs the steps, and returns whether the org has accepted all of them. Offers no retry for steps that
   * failed because a colleague has deleted or changed the record.
   *
   * `pendingDraft` is necessary if only these steps complete the record. If the user's session expires before
   * they have ended, the list of pending changes shows the record under this name, and the steps are repeated
   * after the next sign-in.
   */
  save(message: string, followUps: FollowUp[], pendingDraft?: PendingDraft): Promise<boolean> {
    const startTime = this.dates.formatCreatedDated();
    const run: Run = {
      message,
      remaining: followUps,
      pendingDraft,
      startTime,
      isInterrupted: false,
    };
    if (pendingDraft) this.unfinishedRuns.update((runs) => [...runs, run]);
    run.result = this.execute(run).finally(() =>
      // Replace the list even if the run stays in it, so that the list of pending changes refreshes.
      this.unfinishedRuns.update((runs) => runs.filter((one) => one !== run || run.isInterrupted)),
    );
    return run.result;
  }

  /** Repeats the steps that an expired session has stopped. Call this after the user has signed in again. */
  async repeatInterrupted(): Promise<void> {
    await Promise.all(
      this.unfinishedRuns().map(async (run) => {
        // A slow request can outlive its session.
        await run.result;
        if (!this.unfinishedRuns().includes(run)) return;
        this.unfinishedRuns.update((runs) => runs.filter((one) => one !== run));
        await this.save(run.message, run.remaining, run.pendingDraft);
      }),
    );
  }

  private async execute(run: Run): Promise<boolean> {
    let allAccepted = true;
    const failures = new Map<FollowUp, unknown[]>();
    this.declined = [];
    const send = async () => {
      failures.clear();
      for (const followUp of run.remaining) failures.set(followUp, []);
      ({ failed: run.remaining } = await saveAll(run.remaining, (followUp) =>
        followUp.save(async (failure) => failures.get(followUp)!.push(failure)),
      ));
    };
    while (run.remaining.length) {
      await this.loading.during(run.message, send);
      if (!run.remaining.length) break;
      const failed = run.remaining;
      run.remaining = failed.filter((followUp) => isRetryable(failures.get(followUp)!));
      allAccepted &&= run.remaining.length === failed.length;
      const allFailures = [...failures.values()].flat();
      run.isInterrupted = this.pages.isSignedOut || allFailures.some(isSessionOver);
      if (
        this.pages.isSignedOut ||
        !(await this.askForRetry(failed, allFailures, !!run.remaining.length))
      ) {
        this.declined = run.remaining;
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
