import {
  afterRenderEffect,
  Component,
  ElementRef,
  input,
  output,
  viewChild,
  viewChildren,
} from '@angular/core';

/**
 * The tabs of a screen, or with `class="pills"` the pages inside one of them. The screen decides which one is
 * shown. A strip that does not fit scrolls sideways, to the one on show.
 */
@Component({
  selector: 'app-account-tabs',
  template: `
    <div #strip role="tablist">
      @for (tab of tabs(); track tab) {
        <button
          #tabButton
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
  host: { '[class.white]': 'white()' },
})
export class AccountTabsComponent {
  readonly tabs = input<string[]>([]);
  readonly tabSelected = input(0);
  /** For a strip on a green ground. */
  readonly white = input(false);
  readonly tabEmit = output<number>();

  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly buttons = viewChildren<ElementRef<HTMLElement>>('tabButton');

  constructor() {
    afterRenderEffect(() => {
      const button = this.buttons()[this.tabSelected()]?.nativeElement;
      const strip = this.strip().nativeElement;
      if (button)
        strip.scrollLeft =
          button.offsetLeft - strip.offsetLeft - (strip.clientWidth - button.offsetWidth) / 2;
    });
  }

  protected setTab(index: number): void {
    if (index !== this.tabSelected()) this.tabEmit.emit(index);
  }
}
