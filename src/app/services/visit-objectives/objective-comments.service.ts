import { inject, Injectable } from '@angular/core';
import type { Objetivo } from '../../models/objectives';
import { ObjetivoStore } from '../data/goal-stores';
import { Stores } from '../data/stores';
import { Drafts } from '../drafts';
import { SavingService } from '../saving.service';

/** The comments of objectives, as the user writes them. */
@Injectable({ providedIn: 'root' })
export class ObjectiveCommentsService {
  private readonly objectives = inject(ObjetivoStore);
  private readonly saving = inject(SavingService);
  private readonly drafts = new Drafts<string>(inject(Stores));

  of({ Id, Velmo_fld_comentarioObjetivo__c }: Objetivo): string {
    return this.drafts.get(Id) ?? Velmo_fld_comentarioObjetivo__c;
  }

  type({ Id }: Objetivo, text: string): void {
    this.drafts.set(Id, text);
  }

  save(objective: Objetivo): Promise<boolean> {
    return this.drafts.save(objective.Id, (Velmo_fld_comentarioObjetivo__c) =>
      this.saving.update(
        this.objectives,
        objective,
        { Velmo_fld_comentarioObjetivo__c },
        'guardar el comentario',
      ),
    );
  }
}
