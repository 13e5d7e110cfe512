import { inject, Injectable } from '@angular/core';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import type { PendingDraft } from '../../../models/pending-change';
import { ObjetivoStore } from '../../data/goal-stores';
import { isAlive } from '../../data/record-store';
import { NewRecordDrafts } from '../../saving/new-record-drafts';
import { isPlanned } from '../../utils/visit-types';

/**
 * New objectives that the org has not accepted yet. A retry sends the same records, even if the user has
 * closed the form in between. Otherwise, an objective whose response was lost would be created twice.
 */
@Injectable({ providedIn: 'root' })
export class ObjectiveDraftsService extends NewRecordDrafts<Objetivo> {
  private readonly objectives = inject(ObjetivoStore);
  /**
   * Unsaved objectives that the user still wants to add to the visit. If the user deselects an objective, it
   * is kept, but no longer listed as a pending change.
   */
  private readonly selectedDrafts = new Set<Objetivo>();

  protected override describe = (_key: string, objective: Objetivo): PendingDraft | undefined => {
    const visit = this.objectives.visitOf(objective);
    // List the objective as pending only while it can still be sent, which requires a planned visit.
    return visit && isAlive(visit) && isPlanned(visit) && this.isUnsaved(objective)
      ? this.objectives.describeDraft(visit.Id)
      : undefined;
  };

  override clear(): void {
    super.clear();
    this.selectedDrafts.clear();
  }

  /** Returns the codes of the unsaved objectives that the user has selected for the visit. */
  codesFor(visit: Event): string[] {
    return this.draftsOf(visit)
      .filter((objective) => this.isUnsaved(objective))
      .map(({ Velmo_fld_objetivo__c }) => Velmo_fld_objetivo__c);
  }

  /** Selects the unsaved objectives of the visit that have one of these codes, and deselects the others. */
  select(visit: Event, codes: string[]): void {
    for (const objective of this.draftsOf(visit))
      if (codes.includes(objective.Velmo_fld_objetivo__c)) this.selectedDrafts.add(objective);
      else this.selectedDrafts.delete(objective);
  }

  /**
   * Whether the user wants to add the objective and the org doesn't have it. If the response to its creation
   * was lost, the in-memory store contains it after the next refresh.
   */
  private isUnsaved(objective: Objetivo): boolean {
    return (
      this.selectedDrafts.has(objective) &&
      !this.objectives.findByAnyId(objective.Velmo_fld_idVelmo__c)
    );
  }

  private draftsOf({ Id }: Event): Objetivo[] {
    return [...this.records.values()].filter(({ Name }) => Name === Id);
  }
}
