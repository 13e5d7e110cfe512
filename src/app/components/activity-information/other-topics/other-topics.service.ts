import { inject, Injectable } from '@angular/core';
import type { ActivityLongText } from '../../../models/visit-outcome';
import { ActivityLongTextDataService } from '../../../services/data/activity-long-text-data.service';
import { Drafts } from '../../../services/drafts';
import { OpenForms } from '../../../services/open-forms';
import { SavingService } from '../../../services/saving.service';

/** The one text on what else was discussed in a visit. */
@Injectable({ providedIn: 'root' })
export class OtherTopicsService {
  private readonly texts = inject(ActivityLongTextDataService);
  private readonly saving = inject(SavingService);
  /** By the visit's id. */
  private readonly typed = new Drafts<ActivityLongText>().describedBy((visit) =>
    this.texts.waitingOf(visit),
  );
  /** First texts, which the org may have taken without telling. */
  private readonly created = new Drafts<{ record: ActivityLongText }>();

  constructor() {
    inject(OpenForms).register({ saveTyped: ({ Id }) => this.save(Id) });
  }

  textOf(visit: string): string {
    return { ...this.stored(visit), ...this.typed.of(visit) }.Otros_Temas_a_Tratar__c ?? '';
  }

  type(visit: string, text: string): void {
    this.typed.note(visit, { Otros_Temas_a_Tratar__c: text });
  }

  async save(visit: string): Promise<boolean> {
    const accepted = await this.typed.save(visit, (changes) => this.send(visit, changes));
    if (accepted) this.created.forget(visit);
    return accepted;
  }

  private async send(visit: string, changes: Partial<ActivityLongText>): Promise<boolean> {
    const task = 'guardar los otros temas a tratar';
    const stored = this.stored(visit);
    if (stored) return this.saving.update(this.texts, stored, changes, task);
    let { record } = this.created.of(visit);
    if (!record && !changes.Otros_Temas_a_Tratar__c) return true;
    record ??= this.texts.createActivityLongTextObject();
    this.created.note(visit, { record });
    return this.saving.create(this.texts, Object.assign(record, changes, { Name: visit }), task);
  }

  private stored(visit: string): ActivityLongText | undefined {
    return this.texts.getActivityLongTextByEventId(visit);
  }
}
