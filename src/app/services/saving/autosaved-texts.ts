import { signal } from '@angular/core';
import { EditDrafts } from './edit-drafts';

/**
 * Drafts of texts that are saved when the user leaves their field. Remembers which texts the org has not
 * accepted, so that their fields can show it.
 */
export class AutosavedTexts<T extends object> extends EditDrafts<T> {
  private readonly refused = signal<ReadonlyMap<string, string[]>>(new Map());

  override clear(): void {
    super.clear();
    this.refused.set(new Map());
  }

  isRefused(id: string, name: keyof T & string): boolean {
    return !!this.refused().get(id)?.includes(name);
  }

  noteRefused(id: string, texts: Partial<T>): void {
    const names = new Set([...(this.refused().get(id) ?? []), ...Object.keys(texts)]);
    this.keepRefused(id, [...names]);
  }

  override async save(id: string, send: (draft: Partial<T>) => Promise<boolean>): Promise<boolean> {
    const draft = this.of(id);
    const accepted = await super.save(id, send);
    if (!accepted) this.noteRefused(id, draft);
    return accepted;
  }

  override forget(id: string, texts?: Partial<T>): void {
    super.forget(id, texts);
    const refused = this.refused().get(id);
    if (refused) this.keepRefused(id, refused);
  }

  /** Remembers which texts the org has not accepted, as long as they have a draft. */
  private keepRefused(id: string, names: string[]): void {
    const waiting = this.of(id);
    this.refused.update((refused) =>
      new Map(refused).set(
        id,
        names.filter((name) => name in waiting),
      ),
    );
  }
}
