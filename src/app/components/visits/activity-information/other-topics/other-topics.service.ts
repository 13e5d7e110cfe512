import { inject, Injectable } from '@angular/core';
import type { ActivityLongText } from '../../../../models/visit-outcome';
import { ActivityLongTextDataService } from '../../../../services/data/activity-long-text-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';
import { SavingService, type Task } from '../../../../services/saving/saving.service';
import { AutosavedTexts } from '../../../../services/saving/autosaved-texts';
import { VisitFormRegistry } from '../../../../services/visits/visit-form-registry';
import { OrgVisitService } from '../../../../services/visits/visit-closing/org-visit.service';

/** Reads and saves the text "Otros temas a tratar" of a visit. */
@Injectable({ providedIn: 'root' })
export class OtherTopicsService {
  private readonly texts = inject(ActivityLongTextDataService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly saving = inject(SavingService);
  /** Unsaved texts of the field "Otros temas a tratar". The keys are the IDs of the visits. */
  private readonly drafts = new AutosavedTexts<ActivityLongText>().describedBy((visitId) =>
    this.texts.describeDraft(visitId),
  );
  /**
   * New records for the text "Otros temas a tratar" that the org hasn't confirmed. The keys are the IDs of
   * the visits. A retry sends the same record, because the org may already have it if a response was lost.
   */
  private readonly newRecords = new EditDrafts<{ record: ActivityLongText }>();

  constructor() {
    inject(VisitFormRegistry).register({
      saveUnsavedInput: ({ Id }, _state, showError) => this.save(Id, showError),
    });
  }

  textOf(visitId: string): string {
    return (
      { ...this.findStored(visitId), ...this.drafts.of(visitId) }.Otros_Temas_a_Tratar__c ?? ''
    );
  }

  isRejected(visitId: string): boolean {
    return this.drafts.isRefused(visitId, 'Otros_Temas_a_Tratar__c');
  }

  updateDraft(visitId: string, text: string): void {
    this.drafts.update(visitId, { Otros_Temas_a_Tratar__c: text });
  }

  async save(visitId: string, task: Task = 'guardar los otros temas a tratar'): Promise<boolean> {
    const accepted = await this.drafts.save(
      visitId,
      async (changes) =>
        (await this.orgVisits.hasEndedElsewhere(visitId)) || this.send(visitId, changes, task),
    );
    if (accepted) this.newRecords.forget(visitId);
    return accepted;
  }

  private async send(
    visitId: string,
    changes: Partial<ActivityLongText>,
    task: Task,
  ): Promise<boolean> {
    const stored = this.findStored(visitId);
    if (stored) return this.saving.update(this.texts, stored, changes, task);
    let { record } = this.newRecords.of(visitId);
    if (!record) {
      if (!changes.Otros_Temas_a_Tratar__c) return true;
      let orgRecord: ActivityLongText | undefined;
      const fetchRecord = async () => (orgRecord = await this.texts.fetchForVisit(visitId));
      if (!(await this.saving.attempt(task, fetchRecord))) return false;
      if (orgRecord) return this.append(orgRecord, changes, task);
      record = this.texts.createActivityLongTextObject();
      this.newRecords.update(visitId, { record });
    }
    return this.saving.create(this.texts, Object.assign(record, changes, { Name: visitId }), task);
  }

  /** Appends the user's text to the text that a colleague has written since the user's sign-in. */
  private async append(
    orgRecord: ActivityLongText,
    { Otros_Temas_a_Tratar__c: ownText = '' }: Partial<ActivityLongText>,
    task: Task,
  ): Promise<boolean> {
    const { Name, Otros_Temas_a_Tratar__c: orgText } = orgRecord;
    const merged = { Otros_Temas_a_Tratar__c: [orgText, ownText].filter(Boolean).join('\n') };
    const accepted = await this.saving.update(this.texts, orgRecord, merged, task);
    if (!accepted && this.textOf(Name) === ownText) this.drafts.update(Name, merged);
    return accepted;
  }

  private findStored(visitId: string): ActivityLongText | undefined {
    return this.texts.getActivityLongTextByEventId(visitId);
  }
}
