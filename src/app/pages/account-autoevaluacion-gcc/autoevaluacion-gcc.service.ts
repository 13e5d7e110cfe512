import { inject, Injectable } from '@angular/core';
import type { AutoevaluacionGCC } from '../../models/segmentation';
import { AccountDataService } from '../../services/data/account-data.service';
import { AutoevaluacionGccDataService } from '../../services/data/autoevaluacion-gcc-data.service';
import { NewRecordDrafts } from '../../services/saving/new-record-drafts';
import { EditDrafts } from '../../services/saving/edit-drafts';
import { SavingService, type Task } from '../../services/saving/saving.service';
import { saveAll } from '../../services/utils/save-all';

/** Code that the org stores if the user has typed an answer instead of selecting one. */
export const otherAnswer = '4';

type Answer = Pick<AutoevaluacionGCC, 'Velmo_fld_pregunta__c' | 'Velmo_fld_respuesta__c'> &
  Partial<Pick<AutoevaluacionGCC, 'Velmo_fld_respuestatexto__c'>>;

/** Saves self-assessments. For each point of sale, the org keeps only the latest answer to a question. */
@Injectable({ providedIn: 'root' })
export class AutoevaluacionGccService {
  /** Answers that the org does not have yet, by point of sale and question. */
  readonly drafts = new EditDrafts<Record<string, string>>().describedBy(
    inject(AccountDataService).draftDescriber('Autoevaluación GCC'),
  );

  private readonly answers = inject(AutoevaluacionGccDataService);
  private readonly saving = inject(SavingService);
  private readonly newAnswers = new NewRecordDrafts<AutoevaluacionGCC>();

  /**
   * Saves the answers of a self-assessment. Returns the answers that the org has not accepted, and the latest
   * error. First downloads the existing answers, because the user may have saved some on another tablet. The
   * new answers then replace them instead of duplicating them.
   */
  async upsertAutoevaluacionGCC(accountId: string, answers: Answer[]) {
    await this.answers.refresh().catch(console.error);
    return saveAll(answers, (answer, task) => this.save(accountId, answer, task));
  }

  private async save(accountId: string, answer: Answer, task: Task): Promise<boolean> {
    const { Velmo_fld_pregunta__c, Velmo_fld_respuesta__c, Velmo_fld_respuestatexto__c } = answer;
    const enteredAnswer = Velmo_fld_respuestatexto__c ?? Velmo_fld_respuesta__c;
    const isSaved = await this.send(accountId, answer, task);
    if (isSaved) this.drafts.forget(accountId, { [Velmo_fld_pregunta__c]: enteredAnswer });
    return isSaved;
  }

  private async send(accountId: string, answer: Answer, task: Task): Promise<boolean> {
    const { Velmo_fld_pregunta__c: question, ...changes } = answer;
    const storedAnswer = this.answers.getAutoevaluacionByPregunta(accountId, question);
    if (storedAnswer) {
      const isSaved = await this.saving.update(this.answers, storedAnswer, changes, task);
      // Discard the rejected change of the stored answer. Otherwise, it would be listed as a pending change,
      // although `drafts` already lists the user's new answer.
      if (!isSaved) this.saving.discardRejected(this.answers, storedAnswer, changes);
      return isSaved;
    }
    const key = `${accountId} ${question}`;
    const record = this.newAnswers.of(key, () => this.answers.createAutoevaluacionGCCObject());
    Object.assign(record, answer, { Velmo_fld_pdv__c: accountId });
    const isSaved = await this.saving.create(this.answers, record, task);
    if (isSaved) this.newAnswers.end(key);
    return isSaved;
  }
}
