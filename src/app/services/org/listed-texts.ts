import { inject, Injectable } from '@angular/core';
import { NotificationsService } from '../screen/notifications.service';
import { ApexRefusal, adviceAfter } from '../utils/messages';
import { ApexService } from './apex.service';

/** Text from one of the org's lists, such as a note on a visit or a comment on an account. */
export interface ListedText {
  /**
   * IDs of the text. There are several if the org has stored the same text more than once and the screen
   * shows it only once.
   */
  ids: string[];
  text: string;
}

/** Draft of a new text, such as a note on a visit, with the data that a retry needs. */
export interface NewText {
  /** IDs of the texts that existed before the new text was first sent. */
  existingIds?: string[];
  /** The new text as it was last sent. */
  sentText?: string;
  /** IDs of the new text. Undefined until the text was found in the org's list. */
  ids?: string[];
}

/**
 * Encodes a text like a URL, because the org stores it like that. Replaces incomplete emojis, which can't be
 * encoded.
 */
const encodeText = (text: string) => encodeURI(text.replace(/\p{Surrogate}/gu, '\ufffd'));

/**
 * Decodes a text from the org. Texts that were written directly in the org are not encoded, and usually stay
 * as they are.
 */
export function decodeText(stored: string | null): string {
  try {
    return decodeURI(stored ?? '');
  } catch {
    return stored ?? '';
  }
}

/**
 * Base class for texts that an Apex service of the org lists, adds and changes, such as the notes on a visit.
 * `owner` is the ID of the visit or account to which the texts belong. `list`, `create` and `modify` return
 * all texts that the owner has afterwards. Subclasses implement the call of their service.
 */
@Injectable()
export abstract class ListedTexts<T extends ListedText> {
  protected readonly apex = inject(ApexService);
  private readonly notifications = inject(NotificationsService);
  /**
   * IDs of texts for which the response to a change was lost, so that it is unknown whether the org has
   * changed them.
   */
  private readonly unconfirmedIds = new Set<string>();

  /** Calls the service with an encoded text. If text and ID are empty, the service only returns the list. */
  protected abstract call(owner: string, text: string, id: string): Promise<T[]>;

  /** Whether a text from the org's list is the text that the user has just saved. */
  protected isSaved(listedText: T, text: string): boolean {
    return encodeText(listedText.text) === encodeText(text);
  }

  list(owner: string): Promise<T[]> {
    return this.call(owner, '', '');
  }

  /**
   * Adds a text. For a retry, pass the same `draft`: if the org has added the text although the response was
   * lost, the existing text is changed instead of adding another one.
   *
   * If the browser repeats the request by itself after a broken connection, a duplicate remains, because the
   * services can't delete texts.
   */
  async create(owner: string, text: string, draft: NewText): Promise<T[]> {
    const isNew = (listedText: T) =>
      !listedText.ids.some((id) => draft.existingIds?.includes(id)) &&
      this.isSaved(listedText, draft.sentText ?? '');
    if (!draft.existingIds || draft.sentText !== undefined) {
      const texts = await this.list(owner);
      draft.existingIds ??= texts.flatMap(({ ids }) => ids);
      draft.ids ??= texts.find(isNew)?.ids;
    }
    if (draft.ids) return this.modify(owner, text, { ids: draft.ids, text: draft.sentText! });
    draft.sentText = text;
    return this.save(owner, text, '', isNew);
  }

  /**
   * Changes a text. Sends nothing if the user has not changed it, because the old text could overwrite a
   * colleague's newer one.
   */
  async modify(owner: string, text: string, { ids, text: originalText }: ListedText): Promise<T[]> {
    if (text === originalText && !ids.some((id) => this.unconfirmedIds.has(id)))
      return this.list(owner);
    let texts: T[] = [];
    for (const id of ids)
      texts = await this.save(
        owner,
        text,
        id,
        (listedText) => listedText.ids.includes(id) && this.isSaved(listedText, text),
      );
    return texts;
  }

  /**
   * Tells the user about a failure. `task` is the end of the message "Algo ha fallado en el servicio para …".
   * After a rejection, the user only sees an alert with the heading "Aviso" and no text, because the org
   * gives no reason.
   */
  async showError(error: unknown, task: string): Promise<void> {
    console.error(error);
    await (error instanceof ApexRefusal
      ? this.notifications.showAlertAceptar('Aviso', '')
      : this.notifications.showAlertAceptar(
          'Error',
          `Algo ha fallado en el servicio para ${task}: ${adviceAfter(error)}`,
        ));
  }

  /** Sends a text. If the response is lost, looks for the text in the org's list. */
  private async save(
    owner: string,
    text: string,
    id: string,
    isSaved: (text: T) => boolean,
  ): Promise<T[]> {
    try {
      const texts = await this.call(owner, encodeText(text), id);
      // After a save, there is at least one text, so an empty list doesn't tell whether the org has saved it.
      if (!texts.length) throw new Error('The response has no texts');
      this.unconfirmedIds.delete(id);
      return texts;
    } catch (error) {
      if (error instanceof ApexRefusal) throw error;
      const texts = await this.list(owner).catch(() => []);
      if (texts.some(isSaved)) return texts;
      this.unconfirmedIds.add(id);
      throw error;
    }
  }
}
