import { inject, Injectable } from '@angular/core';
import type { NewText } from '../org/listed-texts';
import { Stores } from '../screen/stores';
import { EditDrafts } from './edit-drafts';

interface UnsavedText {
  /** Kind of text for the list of pending changes. */
  object: 'Comentario' | 'Nota';
  /** ID of the visit or account to which the text belongs. */
  owner: string;
  text: string;
  /** For a new text: what a retry needs, so that the org doesn't get the text twice. */
  newText: NewText;
}

/**
 * Notes and comments that the user has tried to save. Each is kept until the org has accepted it or the user
 * closes its dialog. The key is the ID of the changed text or, for a new one, of its visit or account.
 */
@Injectable({ providedIn: 'root' })
export class UnsavedTexts extends EditDrafts<UnsavedText> {
  private readonly stores = inject(Stores);

  protected override describe = (id: string, { object, owner }: Partial<UnsavedText>) => ({
    object: object!,
    name: this.stores.nameOf(owner!),
    isNew: id === owner,
  });

  /** Whether a text of this visit or account is unsaved. */
  hasAnyOf(owner: string): boolean {
    return this.keysOf(owner).length > 0;
  }

  override forgetRecord(owner: string): void {
    for (const id of this.keysOf(owner)) this.forget(id);
  }

  private keysOf(owner: string): string[] {
    return [...this.drafts()].filter(([, draft]) => draft.owner === owner).map(([id]) => id);
  }
}
