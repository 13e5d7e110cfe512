import { inject, Injectable } from '@angular/core';
import type { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import type { Waiting } from '../../../models/pending-change';
import { ObjetivoStore } from '../../data/goal-stores';
import { isAlive } from '../../data/record-store';
import { Begun } from '../../saving/begun';
import { isPlanned } from '../../utils/visit-types';

/**
 * New objectives that the org has not accepted yet. They are sent again as the same records, also when the panel was
 * closed in between: the org may have one whose answer was lost.
 */
@Injectable({ providedIn: 'root' })
export class BegunObjectivesService extends Begun<Objetivo> {
  private readonly objectives = inject(ObjetivoStore);
  /** The others were unticked. */
  private readonly wanted = new Set<Objetivo>();

  protected override describe = (objective: Objetivo): Waiting | undefined => {
    const visit = this.objectives.visitOf(objective);
    // Who closes the visit gives them up.
    return visit && isAlive(visit) && isPlanned(visit) && this.wanted.has(objective)
      ? this.objectives.waitingOf(visit.Id)
      : undefined;
  };

  override clear(): void {
    super.clear();
    this.wanted.clear();
  }

  /** Codes of those that the user still wants for the visit. */
  codesFor(visit: Event): string[] {
    return this.for(visit)
      .filter((objective) => this.wanted.has(objective))
      .map(({ Velmo_fld_objetivo__c }) => Velmo_fld_objetivo__c);
  }

  /** Of those that were sent once, the user wants these. */
  want(visit: Event, codes: string[]): void {
    for (const objective of this.for(visit))
      if (codes.includes(objective.Velmo_fld_objetivo__c)) this.wanted.add(objective);
      else this.wanted.delete(objective);
  }

  private for({ Id }: Event): Objetivo[] {
    return [...this.records.values()].filter(({ Name }) => Name === Id);
  }
}
