import { inject, Injectable } from '@angular/core';
import { NotificationsService } from '../screen/notifications.service';
import { ApexRefusal, adviceAfter } from '../utils/messages';
import { ApexService } from './apex.service';

/** One of the texts that the org keeps in a list, as the notes of a visit or the comments on an account. */
export interface ListedText {
  /** Several, where the org was sent one text more than once and the list can tell. */
  ids: string[];
  text: string;
}

/** A new text that may have to be sent more than once. */
export interface NewText {
  /** Ids of the texts that were there before. */
  known?: string[];
  /** As it went out last. */
  sent?: string;
  /** Once it is known that the org has it. */
  ids?: string[];
}

/** The org keeps texts as an address would carry them. Half an emoji has no such form. */
const storedForm = (text: string) => encodeURI(text.replace(/\p{Surrogate}/gu, '\ufffd'));

/** What was written in the org itself may be plain text: it stays as it is. */
export function typedForm(stored: string | null): string {
  try {
    return decodeURI(stored ?? '');
  } catch {
    return stored ?? '';
  }
}

/**
 * Texts that one of the org's services lists, adds and changes. Each call gives all of an owner, as they are
 * afterwards. Each list adds its service.
 */
@Injectable()
export abstract class ListedTexts<T extends ListedText> {
  protected readonly apex = inject(ApexService);
  private readonly notifications = inject(NotificationsService);
  /** Ids of texts of which nobody knows whether the org has changed them. */
  private readonly inDoubt = new Set<string>();

  /** The text comes in the org's form. Without text and id, the service only lists. */
  protected abstract call(owner: string, text: string, id: string): Promise<T[]>;

  /** Whether a text of the list is what was saved here. */
  protected isSaved(one: T, text: string): boolean {
    return storedForm(one.text) === storedForm(text);
  }

  list(owner: string): Promise<T[]> {
    return this.call(owner, '', '');
  }

  /**
   * Given again after a failure, a text that the org has all the same is changed to what it is now. What a browser
   * sends twice by itself, when a connection breaks, does make two: the org has no way to delete one.
   */
  async create(owner: string, text: string, begun: NewText): Promise<T[]> {
    const isNew = (one: T) =>
      !one.ids.some((id) => begun.known?.includes(id)) && this.isSaved(one, begun.sent ?? '');
    if (!begun.known || begun.sent !== undefined) {
      const texts = await this.list(owner);
      begun.known ??= texts.flatMap(({ ids }) => ids);
      begun.ids ??= texts.find(isNew)?.ids;
    }
    if (begun.ids) return this.modify(owner, text, { ids: begun.ids, text: begun.sent! });
    begun.sent = text;
    return this.save(owner, text, '', isNew);
  }

  /** What the user leaves as he has found it is not sent: a colleague may have changed it since. */
  async modify(owner: string, text: string, { ids, text: found }: ListedText): Promise<T[]> {
    if (text === found && !ids.some((id) => this.inDoubt.has(id))) return this.list(owner);
    let texts: T[] = [];
    for (const id of ids)
      texts = await this.save(
        owner,
        text,
        id,
        (one) => one.ids.includes(id) && this.isSaved(one, text),
      );
    return texts;
  }

  /** The task completes "Algo ha fallado en el servicio para …". For what it refuses, the org has no words. */
  async tell(error: unknown, task: string): Promise<void> {
    console.error(error);
    await (error instanceof ApexRefusal
      ? this.notifications.showAlertAceptar('Aviso', '')
      : this.notifications.showAlertAceptar(
          'Error',
          `Algo ha fallado en el servicio para ${task}: ${adviceAfter(error)}`,
        ));
  }

  /** Where the answer was lost, the org is asked whether it has the text. */
  private async save(
    owner: string,
    text: string,
    id: string,
    isSaved: (text: T) => boolean,
  ): Promise<T[]> {
    try {
      const texts = await this.call(owner, storedForm(text), id);
      this.inDoubt.delete(id);
      return texts;
    } catch (error) {
      if (error instanceof ApexRefusal) throw error;
      const texts = await this.list(owner).catch(() => []);
      if (texts.some(isSaved)) return texts;
      this.inDoubt.add(id);
      throw error;
    }
  }
}
