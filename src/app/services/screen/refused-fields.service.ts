import { inject, Injectable, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { plainCaption, refusalsOf } from '../utils/messages';
import { PagesService } from './pages.service';

/** Mandatory field: the `field` name of its input, its caption and its value. */
export type MandatoryField = [name: string, caption: string, value: unknown];

/**
 * Fields that are marked on the screen, because the org rejected them at the latest save, because they are
 * mandatory and empty, or because they break another rule. The marks are removed when the user closes the form
 * or goes to another page, where fields can have the same names.
 */
@Injectable({ providedIn: 'root' })
export class RefusedFieldsService {
  /** Error messages, by field name. */
  readonly messages = signal<ReadonlyMap<string, string>>(new Map());

  private readonly pages = inject(PagesService);
  /**
   * Piece of work that belongs to the latest refused tap. A tap is refused, and does nothing, if a mandatory
   * field is empty.
   */
  private refusedTap?: object;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.updateMarks();
    });
  }

  /**
   * Marks the fields that the org has rejected, or removes all marks if there is no failure. Ignores late
   * responses for a page that the user has left.
   */
  updateMarks(failure?: unknown): void {
    if (this.pages.hasLeftPage) return;
    const refusals = refusalsOf(failure).flatMap(({ fields = [], message = '' }) =>
      fields.map((field): [string, string] => [field, message]),
    );
    if (refusals.length || this.messages().size) this.messages.set(new Map(refusals));
  }

  /**
   * Marks the empty fields of a form until the user fills them in. Returns their captions for the message,
   * such as "Nombre, Email", or an empty text if no field is empty.
   */
  markMissing(...fields: MandatoryField[]): string {
    const empty = fields.filter(([, , value]) => (value ?? '') === '');
    if (empty.length || this.messages().size)
      this.messages.set(new Map(empty.map(([name]) => [name, 'Campo obligatorio'])));
    if (empty.length) this.refusedTap = this.pages.work;
    return empty.map(([, caption]) => plainCaption(caption)).join(', ');
  }

  /** Marks a field whose value breaks a rule, until the user changes the value. Shows the reason below it. */
  mark(field: string, reason: string): void {
    this.messages.update((messages) => new Map(messages).set(field, reason));
  }

  /** Whether the current tap had no effect because a mandatory field was empty. */
  get isTapRefused(): boolean {
    return this.refusedTap === this.pages.work;
  }

  /** Removes the marks of fields whose value has changed or that are no longer on the screen. */
  removeMarks(fields: string[]): void {
    if (fields.some((field) => this.messages().has(field)))
      this.messages.update(
        (messages) => new Map([...messages].filter(([name]) => !fields.includes(name))),
      );
  }
}
