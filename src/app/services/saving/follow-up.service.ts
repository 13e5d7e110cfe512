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
  /** Undoes what the tablet already shows, because the step has failed. See `RecordStore.anticipate`. */
  undo?: () => void;
}

/** Steps that are saved together. */
interface Run {
  /** Steps that the org has not accepted yet. */
  remaining: FollowUp[];
  /** Sends the steps, for example while a loading indicator covers the page. */
  during: (send: () => Promise<void>) => Promise<void>;
  /** Whether the steps are being sent. If not, the user is asked about a retry, or the session has expired. */
  isSending?: boolean;
  /** Whether an expired session or a sign-out has stopped the steps. */
  isInterrupted?: boolean;
}

/** Steps that complete a visit in the background, such as saving its objectives. */
interface BackgroundRun extends Run {
  visitId: string;
  /** Name of the steps in the list of pending changes, which shows them while they are not being sent. */
  pendingDraft: PendingDraft;
  startTime: string;
  /** Resolves when the steps have ended or were interrupted. */
  result?: Promise<FollowUp[]>;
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
  private readonly stores = inject(Stores);
  /** Runs that have not ended, for the next sign-in of the same user if their session expires. */
  private readonly backgroundRuns = signal<readonly BackgroundRun[]>([]);

  constructor() {
    this.stores.register(this);
  }

  clear(): void {
    this.backgroundRuns.set([]);
  }

  getUnsavedInput(): SincroRecord[] {
    return this.backgroundRuns()
      .filter(({ isSending }) => !isSending)
      .map(({ pendingDraft, startTime }) => pendingRow(pendingDraft, startTime));
  }

  /**
   * Runs the steps while a loading indicator covers the page. Returns whether the org has accepted all of them.
   * Offers no retry for steps that failed because a colleague has deleted or changed the record.
   */
  async save(message: string, followUps: FollowUp[]): Promise<boolean> {
    const during = (send: () => Promise<void>) => this.loading.during(message, send);
    return !(await this.execute({ remaining: followUps, during })).length;
  }

  /**
   * Runs steps that complete a visit, while the user continues to work. Returns the steps that have failed.
   * Messages about failures name the visit.
   *
   * While failed steps wait for the user's answer or the next sign-in, the list of pending changes shows
   * `pendingDraft`. Steps that an expired session has stopped are repeated after the next sign-in.
   */
  saveInBackground(
    visitId: string,
    followUps: FollowUp[],
    pendingDraft: PendingDraft,
  ): Promise<FollowUp[]> {
    const run: BackgroundRun = {
      visitId,
      remaining: followUps,
      // The sign-out waits for the steps, but not for the user's answer to the question about a retry.
      during: (send) => this.stores.whileSaving(send),
      pendingDraft,
      startTime: this.dates.formatCreatedDated(),
    };
    this.backgroundRuns.update((runs) => [...runs, run]);
    run.result = this.pages
      .finishWork(visitId, () => this.execute(run))
      .then((failed) => {
        // Steps that an expired session has stopped are repeated after the next sign-in.
        if (run.isInterrupted) return [];
        for (const { undo } of failed) undo?.();
        return failed;
      })
      .finally(() =>
        this.backgroundRuns.update((runs) =>
          runs.filter((one) => one !== run || !!run.isInterrupted),
        ),
      );
    return run.result;
  }

  /** Repeats the steps that an expired session has stopped. Call this after the user has signed in again. */
  async repeatInterrupted(): Promise<void> {
    await Promise.all(
      this.backgroundRuns().map(async (run) => {
        // Wait until the steps have stopped, because a slow request can outlive its session.
        await run.result;
        if (!this.backgroundRuns().includes(run)) return;
        this.backgroundRuns.update((runs) => runs.filter((one) => one !== run));
        await this.saveInBackground(run.visitId, run.remaining, run.pendingDraft);
      }),
    );
  }

  /** Sends the steps until the org has accepted them or the user declines a retry. Returns the failed ones. */
  private async execute(run: Run): Promise<FollowUp[]> {
    const notRetryable: FollowUp[] = [];
    const failures = new Map<FollowUp, unknown[]>();
    const send = async () => {
      failures.clear();
      for (const followUp of run.remaining) failures.set(followUp, []);
      ({ failed: run.remaining } = await saveAll(run.remaining, (followUp) =>
        followUp.save(async (failure) => failures.get(followUp)!.push(failure)),
      ));
      run.isSending = false;
      // Refresh the list of pending changes.
      this.backgroundRuns.update((runs) => [...runs]);
    };
    while (run.remaining.length) {
      run.isSending = true;
      await run.during(send);
      if (!run.remaining.length) break;
      const failed = run.remaining;
      const canRetry = (followUp: FollowUp) => isRetryable(failures.get(followUp)!);
      run.remaining = failed.filter(canRetry);
      notRetryable.push(...failed.filter((followUp) => !canRetry(followUp)));
      const allFailures = [...failures.values()].flat();
      run.isInterrupted = this.pages.isSignedOut || allFailures.some(isSessionOver);
      if (this.pages.isSignedOut) break;
      const isRetryWanted = await this.askForRetry(failed, allFailures, !!run.remaining.length);
      // The session may have expired while the question was open. The sign-in page then closes the question.
      run.isInterrupted ||= this.pages.isSignedOut;
      if (!isRetryWanted) break;
    }
    return [...notRetryable, ...run.remaining];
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
    if (canRetry) return this.notifications.askForRetry(message);
    await this.notifications.showAlertAceptar('Aviso', message);
    return false;
  }
}

const isRetryable = (failures: unknown[]) =>
  !failures.length || failures.some((failure) => !(failure instanceof ChangedElsewhere));
