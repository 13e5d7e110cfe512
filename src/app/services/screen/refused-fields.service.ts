import { inject, Injectable, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { plainCaption, refusalsOf } from '../utils/messages';
import { PagesService } from './pages.service';

/** What must be filled: the name that its input has as `field`, its caption, and what stands in it. */
export type NeededField = [name: string, caption: string, value: unknown];

/**
 * What the org has found wrong at the last save, or what was left empty, by the names of the fields. Who closes the
 * form, or goes to another page, has other fields before him.
 */
@Injectable({ providedIn: 'root' })
export class RefusedFieldsService {
  readonly latest = signal<ReadonlyMap<string, string>>(new Map());

  private readonly pages = inject(PagesService);
  /** The tap that has last found a mandatory field empty. */
  private refusedTap?: object;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.note();
    });
  }

  /** Without a failure nothing is wrong any more. A late answer is not about the fields of another page. */
  note(failure?: unknown): void {
    if (this.pages.isLeft) return;
    const refusals = refusalsOf(failure).flatMap(({ fields = [], message = '' }) =>
      fields.map((field): [string, string] => [field, message]),
    );
    if (refusals.length || this.latest().size) this.latest.set(new Map(refusals));
  }

  /**
   * Marks those fields of a form that were left empty, each until something stands in it, and gives their captions for
   * the message: "Nombre, Email". Nothing is missing where that is empty.
   */
  markMissing(...fields: NeededField[]): string {
    const empty = fields.filter(([, , value]) => (value ?? '') === '');
    if (empty.length || this.latest().size)
      this.latest.set(new Map(empty.map(([name]) => [name, 'Campo obligatorio'])));
    if (empty.length) this.refusedTap = this.pages.work;
    return empty.map(([, caption]) => plainCaption(caption)).join(', ');
  }

  /** Whether the current tap was refused because of an empty field. */
  get isTapRefused(): boolean {
    return this.refusedTap === this.pages.work;
  }

  /** What was refused does not stand in these fields any more. */
  forget(fields: string[]): void {
    if (fields.some((field) => this.latest().has(field)))
      this.latest.update(
        (latest) => new Map([...latest].filter(([name]) => !fields.includes(name))),
      );
  }
}
