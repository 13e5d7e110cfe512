import { inject, Injectable, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { PagesService } from './pages.service';
import { refusalsOf } from './utils/messages';

/**
 * What the org has found wrong at the last save, by the names that the fields have there. A form may be opened anew
 * to mend it. Who gives it up, or goes to another page, has other fields before him.
 */
@Injectable({ providedIn: 'root' })
export class RefusedFieldsService {
  readonly latest = signal<ReadonlyMap<string, string>>(new Map());

  private readonly pages = inject(PagesService);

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

  /** What was refused does not stand in these fields any more. */
  forget(fields: string[]): void {
    if (fields.some((field) => this.latest().has(field)))
      this.latest.update(
        (latest) => new Map([...latest].filter(([name]) => !fields.includes(name))),
      );
  }
}
