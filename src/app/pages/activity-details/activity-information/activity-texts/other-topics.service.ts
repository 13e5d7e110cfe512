import { inject, Injectable, signal } from '@angular/core';
import type { ActivityLongText } from '../../../../models/visit-outcome';
import { ActivityLongTextDataService } from '../../../../services/data/activity-long-text-data.service';
import { Stores } from '../../../../services/data/stores';
import { SavingService } from '../../../../services/saving.service';

/** The one text on what else was discussed in a visit. What is typed stays here until the org has it. */
@Injectable({ providedIn: 'root' })
export class OtherTopicsService {
  private readonly texts = inject(ActivityLongTextDataService);
  private readonly saving = inject(SavingService);
  private readonly stores = inject(Stores);
  /** By the visit's id. */
  private readonly typed = signal<ReadonlyMap<string, string>>(new Map());
  /** First texts, which the org may have taken without telling. */
  private readonly created = new Map<string, ActivityLongText>();

  constructor() {
    this.stores.register(this);
  }

  clear(): void {
    this.typed.set(new Map());
    this.created.clear();
  }

  textOf(visit: string): string {
    return this.typed().get(visit) ?? this.stored(visit)?.Otros_Temas_a_Tratar__c ?? '';
  }

  type(visit: string, text: string): void {
    this.typed.update((typed) => new Map(typed).set(visit, text));
  }

  /** After a refusal the user has been told, and the text waits for the next time. */
  async save(visit: string): Promise<void> {
    const text = this.typed().get(visit);
    if (text === undefined) return;
    const isNothing = !text && !this.stored(visit) && !this.created.has(visit);
    if (isNothing || (await this.send(visit, text))) this.forget(visit, text);
  }

  /** Before the user leaves the visit: unless it is being saved, the text is sent once more. */
  async saveRest(visit: string): Promise<void> {
    const record = this.stored(visit) ?? this.created.get(visit);
    if (!record || !this.stores.inSaving.has(record)) await this.save(visit);
  }

  private send(visit: string, text: string): Promise<boolean> {
    const changes = { Otros_Temas_a_Tratar__c: text };
    const task = 'guardar los otros temas a tratar';
    const stored = this.stored(visit);
    if (stored) return this.saving.update(this.texts, stored, changes, task);
    const first = this.created.get(visit) ?? this.texts.createActivityLongTextObject();
    this.created.set(visit, first);
    return this.saving.create(this.texts, Object.assign(first, changes, { Name: visit }), task);
  }

  /** What was typed in the meantime stays. */
  private forget(visit: string, text: string): void {
    if (this.typed().get(visit) !== text) return;
    this.typed.update((typed) => new Map([...typed].filter(([id]) => id !== visit)));
  }

  private stored(visit: string): ActivityLongText | undefined {
    return this.texts.getActivityLongTextByEventId(visit);
  }
}
