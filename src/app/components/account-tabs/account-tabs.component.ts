import { Component, input, output } from '@angular/core';

/** The tabs of a screen. The screen decides which one is shown. */
@Component({
  selector: 'app-account-tabs',
  template: `
    <div role="tablist">
      @for (tab of tabs(); track tab) {
        <button
          type="button"
          role="tab"
          [attr.aria-selected]="$index === tabSelected()"
          (click)="setTab($index)"
        >
          {{ tab }}
        </button>
      }
    </div>
  `,
  styleUrl: 'account-tabs.component.css',
})
export class AccountTabsComponent {
  readonly tabs = input<string[]>([]);
  readonly tabSelected = input(0);
  readonly tabEmit = output<number>();

  protected setTab(index: number): void {
    if (index !== this.tabSelected()) this.tabEmit.emit(index);
  }
}
