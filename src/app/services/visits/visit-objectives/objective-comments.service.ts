import { inject, Injectable } from '@angular/core';
import type { Objetivo } from '../../../models/objectives';
import { ObjetivoStore } from '../../data/goal-stores';
import { SavingService } from '../../saving/saving.service';
import { AutosavedTexts } from '../../saving/autosaved-texts';
import { OrgVisitService } from '../visit-closing/org-visit.service';

/** Saves comments on objectives, and keeps unsaved ones until the org has accepted them. */
@Injectable({ providedIn: 'root' })
export class ObjectiveCommentsService {
  private readonly orgVisits = inject(OrgVisitService);
  private readonly objectives = inject(ObjetivoStore);
  private readonly saving = inject(SavingService);
  private readonly drafts = new AutosavedTexts<Objetivo>().describedBy((id) => {
    const objective = this.objectives.find(id);
    return objective && this.objectives.describeDraft(objective.Name, objective);
  });

  of(objective: Objetivo): string {
    return { ...objective, ...this.drafts.of(objective.Id) }.Velmo_fld_comentarioObjetivo__c;
  }

  isRejected({ Id }: Objetivo): boolean {
    return this.drafts.isRefused(Id, 'Velmo_fld_comentarioObjetivo__c');
  }

  updateDraft({ Id }: Objetivo, text: string): void {
    this.drafts.update(Id, { Velmo_fld_comentarioObjetivo__c: text });
  }

  /**
   * Discards the unsaved comment. Call this after saving the whole objective, because that includes the
   * comment.
   */
  forget({ Id }: Objetivo): void {
    this.drafts.forget(Id);
  }

  save(objective: Objetivo): Promise<boolean> {
    const visitId = this.objectives.visitOf(objective)?.Id ?? '';
    return this.drafts.save(
      objective.Id,
      async (changes) =>
        (await this.orgVisits.exists(visitId)) &&
        this.saving.update(this.objectives, objective, changes, 'guardar el comentario'),
    );
  }
}
