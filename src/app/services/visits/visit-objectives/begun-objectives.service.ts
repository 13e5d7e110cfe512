import { inject, Injectable } from '@angular/core';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import type { Waiting } from '../../../models/pending-change';
import { ObjetivoStore } from '../../data/goal-stores';
import { isAlive } from '../../data/record-store';
import { Begun } from '../../saving/begun';
import { isPlanned } from '../../utils/visit-types';

/**
 * Drafts of new objectives. A retry sends the same records, even if the panel was closed in between, because
 * the org may already have one whose response was lost.
 */
@Injectable({ providedIn: 'root' })
export class BegunObjectivesService extends Begun<Objetivo> {
  private readonly objectives = inject(ObjetivoStore);
  /** Drafts that are still selected. The user has deselected the others. */
  private readonly wanted = new Set<Objetivo>();

  protected override describe = (objective: Objetivo): Waiting | undefined => {
    const visit = this.objectives.visitOf(objective);
    // Closing the visit discards its drafts.
    return visit && isAlive(visit) && isPlanned(visit) && this.wanted.has(objective)
      ? this.objectives.waitingOf(visit.Id)
      : undefined;
  };

  override clear(): void {
    super.clear();
    this.wanted.clear();
  }

  /** Returns the codes of the drafts that are still selected for the visit. */
  codesFor(visit: Event): string[] {
    return this.for(visit)
      .filter((objective) => this.wanted.has(objective))
      .map(({ Velmo_fld_objetivo__c }) => Velmo_fld_objetivo__c);
  }

  /** Selects the visit's drafts with these codes, and deselects its others. */
  want(visit: Event, codes: string[]): void {
    for (const objective of this.for(visit))
      if (codes.includes(objective.Velmo_fld_objetivo__c)) this.wanted.add(objective);
      else this.wanted.delete(objective);
  }

  private for({ Id }: Event): Objetivo[] {
    return [...this.records.values()].filter(({ Name }) => Name === Id);
  }
}
