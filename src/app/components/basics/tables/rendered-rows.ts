import { computed, linkedSignal, type WritableSignal } from '@angular/core';

interface RenderOptions {
  /** Number of rows that are added at once. For rows with many fields or buttons, use a smaller number. */
  step?: number;
  /**
   * The user's filters, sort order or other choices for the list. After they have changed, only the first rows
   * are rendered again, and the list scrolls to its first row. Don't pass the list itself, because it also
   * changes after a save or a refresh, and the user would lose their position.
   */
  source?: () => unknown;
}

/**
 * Part of a long list that is rendered. Thousands of rows would block the screen, so only the first ones are
 * rendered, and more are added when the user scrolls down. Place this element after the list:
 * `<app-list-end [rows]="renderedRows" />`.
 */
export class RenderedRows<T> {
  private readonly step: number;
  private readonly choices: () => string;
  private readonly limit: WritableSignal<number>;
  readonly rows = computed(() => this.allRows().slice(0, this.limit()));

  constructor(
    private readonly allRows: () => T[],
    { step = 50, source = () => undefined }: RenderOptions = {},
  ) {
    this.step = step;
    // Compare the choices as text, because a new object can contain the same choices.
    this.choices = computed(() => JSON.stringify(source()));
    this.limit = linkedSignal({ source: this.choices, computation: () => step });
  }

  get hiddenCount(): number {
    return this.allRows().length - this.rows().length;
  }

  get source(): string {
    return this.choices();
  }

  showMore(): void {
    this.limit.update((limit) => limit + this.step);
  }
}
