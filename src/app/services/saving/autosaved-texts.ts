import { signal } from '@angular/core';
import { EditDrafts } from './edit-drafts';

/**
 * Drafts of texts that are saved as soon as the user leaves their input field. Remembers which texts the org
 * has not accepted, so that their input fields can be marked.
 */
export class AutosavedTexts<T extends object> extends EditDrafts<T> {
  /**
   * Running saves, by the object with the texts. Every change of a text creates a new object, so newer texts
   * are sent separately.
   */
  private readonly runningSaves = new Map<Partial<T>, Promise<boolean>>();
  private readonly refusedNames = signal<ReadonlyMap<string, string[]>>(new Map());

  override clear(): void {
    super.clear();
    this.refusedNames.set(new Map());
  }

  isRefused(id: string, name: keyof T & string): boolean {
    return !!this.refusedNames().get(id)?.includes(name);
  }

  noteRefused(id: string, texts: Partial<T>): void {
    const names = new Set([...(this.refusedNames().get(id) ?? []), ...Object.keys(texts)]);
    this.setRefused(id, [...names]);
  }

  /**
   * Sends the texts, and forgets them if the org accepts them. If the same texts are already being sent, waits
   * for the running request instead of sending another one.
   */
  async save(id: string, send: (texts: Partial<T>) => Promise<boolean>): Promise<boolean> {
    const draft = this.drafts().get(id);
    if (!draft) return true;
    let save = this.runningSaves.get(draft);
    if (!save) {
      save = send(draft).finally(() => this.runningSaves.delete(draft));
      this.runningSaves.set(draft, save);
    }
    const accepted = await save;
    if (accepted) this.forget(id, draft);
    else this.noteRefused(id, draft);
    return accepted;
  }

  override forget(id: string, texts?: Partial<T>): void {
    super.forget(id, texts);
    const names = this.refusedNames().get(id);
    if (names) this.setRefused(id, names);
  }

  /**
   * Sets which text fields of a record the org has not accepted. Leaves out fields that no longer have a
   * draft.
   */
  private setRefused(id: string, names: string[]): void {
    const draft = this.of(id);
    this.refusedNames.update((refused) =>
      new Map(refused).set(
        id,
        names.filter((name) => name in draft),
      ),
    );
  }
}
