import { inject, Injectable } from '@angular/core';
import type { ActivityLongText } from '../../../../models/visit-outcome';
import { ActivityLongTextDataService } from '../../../../services/data/activity-long-text-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';
import { SavingService } from '../../../../services/saving/saving.service';
import { AutosavedTexts } from '../../../../services/saving/autosaved-texts';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { failedRequest } from '../../../../services/utils/messages';
import { VisitFormRegistry } from '../../../../services/visits/visit-form-registry';
import { OrgVisitService } from '../../../../services/visits/visit-closing/org-visit.service';

/** Reads and saves the text about other topics of a visit. */
@Injectable({ providedIn: 'root' })
export class OtherTopicsService {
  private readonly texts = inject(ActivityLongTextDataService);
  private readonly held = inject(OrgVisitService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  /** Unsaved texts by the ID of the visit. */
  private readonly typed = new AutosavedTexts<ActivityLongText>().describedBy((visit) =>
    this.texts.describeDraft(visit),
  );
  /** New records by the ID of the visit. The org may have one already if a response was lost. */
  private readonly created = new EditDrafts<{ record: ActivityLongText }>();

  constructor() {
    inject(VisitFormRegistry).register({ saveTyped: ({ Id }) => this.save(Id) });
  }

  textOf(visit: string): string {
    return { ...this.stored(visit), ...this.typed.of(visit) }.Otros_Temas_a_Tratar__c ?? '';
  }

  isRefused(visit: string): boolean {
    return this.typed.isRefused(visit, 'Otros_Temas_a_Tratar__c');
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
    if (!(await this.held.exists(visit))) return false;
    const task = 'guardar los otros temas a tratar';
    const stored = this.stored(visit);
    if (stored) return this.saving.update(this.texts, stored, changes, task);
    let { record } = this.created.of(visit);
    if (!record) {
      if (!changes.Otros_Temas_a_Tratar__c) return true;
      try {
        const written = await this.texts.readFor(visit);
        if (written) return await this.append(written, changes, task);
      } catch (error) {
        console.error(error);
        await this.notifications.showToast(failedRequest(task, error));
        return false;
      }
      record = this.texts.createActivityLongTextObject();
      this.created.note(visit, { record });
    }
    return this.saving.create(this.texts, Object.assign(record, changes, { Name: visit }), task);
  }

  /** Appends the user's text to the one that somebody else has written since the sign-in. */
  private async append(
    written: ActivityLongText,
    { Otros_Temas_a_Tratar__c: own = '' }: Partial<ActivityLongText>,
    task: string,
  ): Promise<boolean> {
    const { Name, Otros_Temas_a_Tratar__c: before } = written;
    const both = { Otros_Temas_a_Tratar__c: [before, own].filter(Boolean).join('\n') };
    const accepted = await this.saving.update(this.texts, written, both, task);
    if (!accepted && this.textOf(Name) === own) this.typed.note(Name, both);
    return accepted;
  }

  private stored(visit: string): ActivityLongText | undefined {
    return this.texts.getActivityLongTextByEventId(visit);
  }
}
