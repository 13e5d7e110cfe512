import { inject, Injectable, signal } from '@angular/core';
import type { Objetivo } from '../../models/objectives';
import { ObjetivoStore } from '../data/goal-stores';
import { Stores } from '../data/stores';
import { SavingService } from '../saving.service';

/** The comments of objectives while the user writes them. They stay here until the org has them. */
@Injectable({ providedIn: 'root' })
export class ObjectiveCommentsService {
  private readonly objectives = inject(ObjetivoStore);
  private readonly saving = inject(SavingService);
  /** By the id of the objective. */
  private readonly typed = signal<Record<string, string>>({});
  private readonly saves = new Map<string, { text: string; accepted: Promise<boolean> }>();

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.typed.set({});
    this.saves.clear();
  }

  of({ Id, Velmo_fld_comentarioObjetivo__c }: Objetivo): string {
    return this.typed()[Id] ?? Velmo_fld_comentarioObjetivo__c;
  }

  type({ Id }: Objetivo, text: string): void {
    this.typed.update((typed) => ({ ...typed, [Id]: text }));
  }

  /** Sends what was typed. Asked again while that is on its way, it is not sent twice. */
  async save(objective: Objetivo): Promise<boolean> {
    const text = this.typed()[objective.Id];
    if (text === undefined) return true;
    let save = this.saves.get(objective.Id);
    if (save?.text !== text) {
      save = { text, accepted: this.send(objective, text) };
      this.saves.set(objective.Id, save);
    }
    const accepted = await save.accepted;
    if (this.saves.get(objective.Id) === save) this.saves.delete(objective.Id);
    return accepted;
  }

  private async send(objective: Objetivo, text: string): Promise<boolean> {
    const accepted = await this.saving.update(
      this.objectives,
      objective,
      { Velmo_fld_comentarioObjetivo__c: text },
      'guardar el comentario',
    );
    // What was typed in the meantime stays.
    if (accepted && this.typed()[objective.Id] === text)
      this.typed.update(({ [objective.Id]: _saved, ...others }) => others);
    return accepted;
  }
}
