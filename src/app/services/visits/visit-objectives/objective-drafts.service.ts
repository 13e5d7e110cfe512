import { inject, Injectable } from '@angular/core';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import type { PendingDraft } from '../../../models/pending-change';
import { ObjetivoStore } from '../../data/goal-stores';
import { isAlive } from '../../data/record-store';
import { NewRecordDrafts } from '../../saving/new-record-drafts';
import { isPlanned } from '../../utils/visit-types';

/**
 * Drafts of new objectives. A retry sends the same records, even if the panel was closed in between, because
 * the org may already have one whose response was lost.
 */
@Injectable({ providedIn: 'root' })
export class ObjectiveDraftsService extends NewRecordDrafts<Objetivo> {
  private readonly objectives = inject(ObjetivoStore);
  /** Drafts that are still selected. The user has deselected the others. */
  private readonly selectedDrafts = new Set<Objetivo>();

  protected override describe = (objective: Objetivo): PendingDraft | undefined => {
    const visit = this.objectives.visitOf(objective);
    // Closing the visit discards its drafts.
    return visit && isAlive(visit) && isPlanned(visit) && this.selectedDrafts.has(objective)
      ? this.objectives.describeDraft(visit.Id)
      : undefined;
  };

  override clear(): void {
    super.clear();
    this.selectedDrafts.clear();
  }

  /** Returns the codes of the drafts that are still selected for the visit. */
  codesFor(visit: Event): string[] {
    return this.draftsOf(visit)
      .filter((objective) => this.selectedDrafts.has(objective))
      .map(({ Velmo_fld_objetivo__c }) => Velmo_fld_objetivo__c);
  }

  /** Selects the visit's drafts with these codes, and deselects its others. */
  select(visit: Event, codes: string[]): void {
    for (const objective of this.draftsOf(visit))
      if (codes.includes(objective.Velmo_fld_objetivo__c)) this.selectedDrafts.add(objective);
      else this.selectedDrafts.delete(objective);
  }

  private draftsOf({ Id }: Event): Objetivo[] {
    return [...this.records.values()].filter(({ Name }) => Name === Id);
  }
}
