import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { AccountTabsComponent } from '../../basics/account-tabs/account-tabs.component';
import type { Category } from './category';

/**
 * The categories of a list as tabs. Each new list selects its first category, unless the screen names another in
 * `preSelect`. It emits what the user taps, and nothing else.
 */
@Component({
  selector: 'alerts-filter',
  template: `
    <app-account-tabs
      [tabs]="names()"
      [tabSelected]="selected()"
      (tabEmit)="selectKey(data()[$event].key)"
    />
  `,
  imports: [AccountTabsComponent],
})
export class AlertsFilterComponent {
  readonly data = input.required<Category[]>();
  readonly preSelect = input<Category['key']>('');
  /** A category was tapped, by its key. */
  readonly changeFilters = output<Category['key']>();

  private readonly segment = linkedSignal(
    () => `${this.preSelect() || (this.data()[0]?.key ?? '')}`,
  );
  protected readonly names = computed(() => this.data().map(({ value }) => value));
  protected readonly selected = computed(() =>
    this.data().findIndex(({ key }) => `${key}` === this.segment()),
  );

  protected selectKey(key: Category['key']): void {
    this.segment.set(`${key}`);
    this.changeFilters.emit(key);
  }
}
