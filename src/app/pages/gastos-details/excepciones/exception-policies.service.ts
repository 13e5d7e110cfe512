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

/** Maximum number of discount exceptions that are saved in parallel. */
const maxParallelSaves = 25;

type ReportFailure = (failure: unknown) => unknown;

interface Result {
  /** Discount exceptions that could not be saved. `reason` is the last error. */
  failed: Excepcion[];
  reason: unknown;
  /** Discount exceptions that were already sent from another tablet. */
  alreadySent: Excepcion[];
  /** Discount exceptions that a colleague has deleted. */
  deleted: Excepcion[];
}

/** Service that saves discount exceptions as policy lines, either as new lines or pending approval. */
@Injectable({ providedIn: 'root' })
export class ExceptionPoliciesService {
  private readonly details = inject(ExceptionDetailsService);
  private readonly discounts = inject(DescuentosService);
  private readonly edits = inject(ExceptionEdits);
  private readonly policies = inject(PoliticaComercialService);
  private readonly saving = inject(SavingService);

  /**
   * Saves discount exceptions as policy lines in this state. A retry sends only what the org doesn't have
   * yet.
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
       * Latest save for each point of sale. The next one waits for it, because two exceptions can change the
       * same line.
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

  /** Removes discount exceptions that can't be sent any more from the list, and returns them. */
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
   * Saves the line before marking the discount. A marked discount leaves the list, so its line could not be
   * retried.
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
      // The org may have saved the lines even if the connection broke.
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
