/*
 * Lays the text being typed over the stored objective, so that the draft is shown while the record
 * keeps its last accepted comment. Typing, reading, checking for a refusal and saving all share
 * one set of drafts, keyed by the ID of the objective. The service also registers itself with the
 * visit form, which can then save the comments of a whole visit at once.
 */
import { inject, Injectable } from '@angular/core';
import type { Objetivo } from '../../../models/objectives';
import { ObjetivoStore } from '../../data/goal-stores';
import { SavingService, type Task } from '../../saving/saving.service';
import { AutosavedTexts } from '../../saving/autosaved-texts';
import { VisitFormRegistry } from '../visit-form-registry';
import { OrgVisitService } from '../visit-closing/org-visit.service';

/** Saves comments on objectives, and keeps unsaved ones until the org has accepted them. */
@Injectable({ providedIn: 'root' })
export class ObjectiveCommentsService {
  private readonly orgVisits = inject(OrgVisitService);
  private readonly objectives = inject(ObjetivoStore);
  private readonly saving = inject(SavingService);
  private readonly drafts = new AutosavedTexts<Objetivo>().describedBy((id) => {
    // The objective is looked up at each call, so one that has left the store gets no description.
    // Its Name holds the ID of its visit.
    const objective = this.objectives.find(id);
    return objective && this.objectives.describeDraft(objective.Name, objective);
  });

  constructor() {
    inject(VisitFormRegistry).register({
      saveUnsavedInput: async (visit, _state, showError) => {
        const objectives = this.objectives.of(visit);
        const saved = await Promise.all(objectives.map((one) => this.save(one, showError)));
        // One failed save makes the result false. A visit without objectives gives true, because
        // every() is true for an empty list.
        return saved.every(Boolean);
      },
    });
  }

  of(objective: Objetivo): string {
    // The draft is spread last and so wins: with "Antes" stored and "Antes de las once" typed,
    // this returns the latter. The record itself isn't changed.
    return { ...objective, ...this.drafts.of(objective.Id) }.Velmo_fld_comentarioObjetivo__c;
  }

  isRejected({ Id }: Objetivo): boolean {
    return this.drafts.isRefused(Id, 'Velmo_fld_comentarioObjetivo__c');
  }

  updateDraft({ Id }: Objetivo, text: string): void {
    this.drafts.update(Id, { Velmo_fld_comentarioObjetivo__c: text });
  }

  save(objective: Objetivo, task: Task = 'guardar el comentario'): Promise<boolean> {
    const visitId = this.objectives.visitOf(objective)?.Id ?? '';
    // If the visit has ended elsewhere, the callback returns true without sending the changes,
    // because || skips the update.
    return this.drafts.save(
      objective.Id,
      async (changes) =>
        (await this.orgVisits.hasEndedElsewhere(visitId)) ||
        this.saving.update(this.objectives, objective, changes, task),
    );
  }
}
