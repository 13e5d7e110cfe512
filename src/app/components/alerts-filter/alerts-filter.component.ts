import { Component, input, linkedSignal, output } from '@angular/core';
import { categoryWidth, type Category } from './category-width';

/**
 * A strip of categories, of which the user chooses one. Each new list selects its first category, unless the screen
 * names another in `preSelect`. It emits what the user taps, and nothing else.
 */
@Component({
  selector: 'alerts-filter',
  template: `
    <div role="tablist">
      @for (category of data(); track category.key) {
        <button
          type="button"
          role="tab"
          [style]="widthOf($index)"
          [attr.aria-selected]="isSelected(category.key)"
          (click)="selectKey(category.key)"
        >
          {{ category.value }}
        </button>
      }
    </div>
  `,
  styleUrl: 'alerts-filter.component.css',
})
export class AlertsFilterComponent {
  readonly data = input.required<Category[]>();
  readonly preSelect = input<Category['key']>('');
  readonly changeFilters = output<Category['key']>();

  private readonly segment = linkedSignal(
    () => `${this.preSelect() || (this.data()[0]?.key ?? '')}`,
  );

  protected widthOf(index: number): Record<string, string> {
    return categoryWidth(
      this.data().map(({ value }) => value),
      index,
    );
  }

  protected isSelected(key: Category['key']): boolean {
    return this.segment() === `${key}`;
  }

  protected selectKey(key: Category['key']): void {
    this.segment.set(`${key}`);
    this.changeFilters.emit(key);
  }
}
