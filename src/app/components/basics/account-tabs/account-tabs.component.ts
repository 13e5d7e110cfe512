import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  input,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';

/**
 * Tabs of a screen or, with `class="pills"`, of the pages inside one of them. The screen decides which tab is
 * selected. If the tabs don't fit, the strip scrolls sideways to the selected one. A single tab is hidden,
 * because there is nothing to switch to, unless `isChoice` is set.
 */
@Component({
  selector: 'app-account-tabs',
  template: `
    <div #strip role="tablist" [class]="endClasses()" (scroll)="updateEnds()">
      @for (tab of visibleTabs(); track tab) {
        <button
          #tabButton
          type="button"
          role="tab"
          [attr.data-name]="tab"
          [attr.aria-selected]="$index === tabSelected()"
          (click)="setTab($index)"
        >
          {{ tab }}
        </button>
      }
    </div>
  `,
  styleUrl: 'account-tabs.component.css',
  host: {
    '[class.white]': 'white()',
    '[hidden]': '!visibleTabs().length',
    // Rotating the tablet changes how many tabs are visible.
    '(window:resize)': 'showSelected()',
  },
})
export class AccountTabsComponent {
  readonly tabs = input<string[]>([]);
  readonly tabSelected = input(0);
  /** Whether the tabs are options, such as plans. Then a single one is shown too, because of its name. */
  readonly isChoice = input(false);
  /** Whether the tabs are white, for a green background. */
  readonly white = input(false);
  /** Emits the index of another tab when the user taps it. */
  readonly tabEmit = output<number>();
  /** Emits when the user taps the selected tab, for example to go back from a page inside it. */
  readonly tabTappedAgain = output<void>();

  protected readonly visibleTabs = computed(() =>
    this.tabs().length > 1 || this.isChoice() ? this.tabs() : [],
  );
  /** Classes for the ends at which more tabs are hidden: "before", "after", both or none. */
  protected readonly endClasses = signal('');
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly buttons = viewChildren<ElementRef<HTMLElement>>('tabButton');

  constructor() {
    afterRenderEffect(() => this.showSelected());
  }

  protected setTab(index: number): void {
    if (index === this.tabSelected()) this.tabTappedAgain.emit();
    else this.tabEmit.emit(index);
  }

  protected updateEnds(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.strip().nativeElement;
    const hasHiddenTabs = [scrollLeft > 1, scrollLeft + clientWidth < scrollWidth - 1];
    this.endClasses.set(['before', 'after'].filter((_, index) => hasHiddenTabs[index]).join(' '));
  }

  protected showSelected(): void {
    const button = this.buttons()[this.tabSelected()]?.nativeElement;
    const strip = this.strip().nativeElement;
    if (button)
      strip.scrollLeft =
        button.offsetLeft - strip.offsetLeft - (strip.clientWidth - button.offsetWidth) / 2;
    this.updateEnds();
  }
}
