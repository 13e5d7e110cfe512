import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { AccountTabsComponent } from '../../basics/account-tabs/account-tabs.component';
import type { Category } from './category';

/**
 * Tabs for the categories of a list, such as the list of alerts. When the categories change, the first one is
 * selected, unless `preSelect` contains the key of another. `changeFilters` is emitted only when the user
 * taps a tab.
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
  /** Key of the category that the user has tapped. */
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
