import { inject, Injectable } from '@angular/core';
import type { ActivityLongText } from '../../../../models/visit-outcome';
import { ActivityLongTextDataService } from '../../../../services/data/activity-long-text-data.service';
import { Stores } from '../../../../services/data/stores';
import { Drafts } from '../../../../services/drafts';
import { SavingService } from '../../../../services/saving.service';

/** The one text on what else was discussed in a visit, as the user writes it. */
@Injectable({ providedIn: 'root' })
export class OtherTopicsService {
  private readonly texts = inject(ActivityLongTextDataService);
  private readonly saving = inject(SavingService);
  private readonly drafts = new Drafts<string>(inject(Stores));
  /** First texts, by the visit's id: the org may have taken one without telling. */
  private readonly created = new Map<string, ActivityLongText>();

  textOf(visit: string): string {
    return this.drafts.get(visit) ?? this.stored(visit)?.Otros_Temas_a_Tratar__c ?? '';
  }

  type(visit: string, text: string): void {
    this.drafts.set(visit, text);
  }

  save(visit: string): Promise<boolean> {
    return this.drafts.save(visit, (text) => this.send(visit, text));
  }

  private async send(visit: string, text: string): Promise<boolean> {
    const changes = { Otros_Temas_a_Tratar__c: text };
    const task = 'guardar los otros temas a tratar';
    const stored = this.stored(visit);
    if (stored) return this.saving.update(this.texts, stored, changes, task);
    if (!text && !this.created.has(visit)) return true;
    const first = this.created.get(visit) ?? this.texts.createActivityLongTextObject();
    this.created.set(visit, first);
    return this.saving.create(this.texts, Object.assign(first, changes, { Name: visit }), task);
  }

  private stored(visit: string): ActivityLongText | undefined {
    return this.texts.getActivityLongTextByEventId(visit);
  }
}
