import { inject, Injectable } from '@angular/core';
import { DescuentosService } from '../../../services/programme/descuentos.service';
import { PolicyState } from '../../../services/programme/policy/policy-lines';
import { PoliticaComercialService } from '../../../services/programme/politica-comercial.service';
import { SavingService } from '../../../services/saving/saving.service';
import { inBlocks } from '../../../services/utils/lists';
import { saveAll } from '../../../services/utils/save-all';
import { linesToSend, type Excepcion } from './excepcion';
import { ExceptionDetailsService } from './exception-details.service';
import { ExceptionEdits } from './exception-edits';

/** Maximum number of exceptions to the commercial policy that are saved at the same time. */
const maxParallelSaves = 25;

type ReportFailure = (failure: unknown) => unknown;

interface Result {
  /** Exceptions to the commercial policy that could not be saved. */
  failed: Excepcion[];
  /** Most recent error of a failed save. */
  reason: unknown;
  /** Exceptions to the commercial policy that were already sent from another tablet. */
  alreadySent: Excepcion[];
  /** Exceptions to the commercial policy that a colleague has deleted. */
  deleted: Excepcion[];
}

/**
 * Saves exceptions to the commercial policy as policy lines, and can send them for approval at the same time.
 */
@Injectable({ providedIn: 'root' })
export class ExceptionPoliciesService {
  private readonly details = inject(ExceptionDetailsService);
  private readonly discounts = inject(DescuentosService);
  private readonly edits = inject(ExceptionEdits);
  private readonly policies = inject(PoliticaComercialService);
  private readonly saving = inject(SavingService);

  /**
   * Saves exceptions to the commercial policy as policy lines with the state `estado`. If the save is
   * repeated after a failure, only lines that the org doesn't have yet are sent.
   */
  async save(exceptions: Excepcion[], estado: string): Promise<Result> {
    let closed: Pick<Result, 'alreadySent' | 'deleted'>;
    try {
      closed = await this.forgetClosed(exceptions);
    } catch (reason) {
      console.error(reason);
      return { failed: exceptions, reason, alreadySent: [], deleted: [] };
    }
    const failedExceptions: Excepcion[] = [];
    let reason: unknown;
    const { alreadySent, deleted } = closed;
    const openExceptions = exceptions.filter(
      (exception) => !alreadySent.includes(exception) && !deleted.includes(exception),
    );
    for (const block of inBlocks(openExceptions, maxParallelSaves)) {
      /**
       * Latest save for each point of sale. Saves for the same point of sale run one after the other, because
       * two exceptions to the commercial policy can change the same policy line.
       */
      const latestSaves = new Map<string, Promise<boolean>>();
      const result = await saveAll(block, (exception, reportFailure) => {
        const outlet = exception.discount.Lum_fld_Pdv__c;
        const previousSave = latestSaves.get(outlet) ?? Promise.resolve(true);
        const save = previousSave.then(() => this.saveException(exception, estado, reportFailure));
        latestSaves.set(outlet, save);
        return save;
      });
      failedExceptions.push(...result.failed);
      reason = result.reason ?? reason;
    }
    return { failed: failedExceptions, reason, ...closed };
  }

  /**
   * Checks which exceptions to the commercial policy were already sent from another tablet, or deleted by a
   * colleague. Removes them from the list that the user sees, and returns them.
   */
  private async forgetClosed(
    exceptions: Excepcion[],
  ): Promise<Pick<Result, 'alreadySent' | 'deleted'>> {
    const sentFlags = await this.details.readSentFlags(exceptions.map(({ discount }) => discount));
    const closed = {
      alreadySent: exceptions.filter(({ discount }) => sentFlags.get(discount.Id)),
      deleted: exceptions.filter(({ discount }) => !sentFlags.has(discount.Id)),
    };
    for (const { discount } of closed.alreadySent)
      this.discounts.noteUpdated(discount, { Lum_fld_PoliticaCreada__c: true });
    for (const { discount } of closed.deleted) this.discounts.noteDeleted(discount);
    for (const { discount } of [...closed.alreadySent, ...closed.deleted]) {
      this.edits.setSelected([discount.Id], false);
      this.edits.forget(discount.Id);
    }
    return closed;
  }

  /**
   * Saves the policy line for an exception to the policy first, and then marks its discount as sent. In the
   * opposite order, the user could not retry a failed save of the line, because marked discounts disappear
   * from the list.
   */
  private async saveException(
    exception: Excepcion,
    estado: string,
    reportFailure: ReportFailure,
  ): Promise<boolean> {
    const { discount } = exception;
    const isSent = estado === PolicyState.Pending;
    const isSaved =
      (await this.saveLine(exception, estado, reportFailure)) &&
      (!isSent ||
        (await this.saving.update(
          this.discounts,
          discount,
          { Lum_fld_PoliticaCreada__c: true },
          reportFailure,
          { withUnchangedFields: true },
        )));
    if (!isSaved) return false;
    this.edits.setSelected([discount.Id], false);
    if (isSent) this.edits.forget(discount.Id);
    else if (exception.isEdited) this.edits.update(discount.Id, { isSaved: true });
    return true;
  }

  private async saveLine(
    exception: Excepcion,
    estado: string,
    reportFailure: ReportFailure,
  ): Promise<boolean> {
    const outlet = exception.discount.Lum_fld_Pdv__c;
    /** Returns the policy lines that the org doesn't have yet. */
    const findMissingLines = async () =>
      linesToSend(exception, await this.policies.getLines(outlet), estado);
    try {
      const lines = await findMissingLines();
      if (!lines.length) return true;
      const request = this.policies.guardarPoliticasxPdv(outlet, lines);
      await request.catch(() => undefined);
      // Check which lines the org has now, because it may have saved them even if the connection broke.
      const missingLines = await findMissingLines().catch(() => lines);
      if (missingLines.length) await request;
      return true;
    } catch (error) {
      console.error(error);
      reportFailure(error);
      return false;
    }
  }
}
