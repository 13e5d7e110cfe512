import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { LoadingService } from '../../../services/screen/loading.service';

/**
 * Row of tabs. With `class="pills"`, the tabs look like buttons, for use inside the content of another tab.
 * The screen decides which tab is selected. If the tabs need more space than there is, the row scrolls to the
 * selected one. A row with only one tab is hidden, because it offers no choice, unless `isChoice` is set.
 */
@Component({
  selector: 'app-account-tabs',
  template: `
    <div #strip role="tablist" [class]="hiddenEnds()" (scroll)="updateEnds()">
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
    @for (end of hiddenEnds(); track end) {
      <span aria-hidden="true" [class]="end" (click)="scrollTo(end)"></span>
    }
  `,
  styleUrl: 'account-tabs.component.css',
  host: {
    '[class.white]': 'white()',
    '[hidden]': '!visibleTabs().length',
    // Scroll to the selected tab after the tablet was rotated, because fewer tabs may be visible then.
    '(window:resize)': 'showSelected()',
  },
})
export class AccountTabsComponent {
  readonly tabs = input<string[]>([]);
  readonly tabSelected = input(0);
  /**
   * Whether to show a single tab, too. Use it for tabs that are data, such as plans, so that the user sees
   * the name of the only one.
   */
  readonly isChoice = input(false);
  /** Whether the tabs are white, for use on a green background. */
  readonly white = input(false);
  /** Emits the index of the tapped tab, unless it is already selected. */
  readonly tabEmit = output<number>();
  /**
   * Emits when the user taps the tab that is already selected. Screens can then return to the first page of
   * that tab.
   */
  readonly tabTappedAgain = output<void>();

  protected readonly visibleTabs = computed(() =>
    this.tabs().length > 1 || this.isChoice() ? this.tabs() : [],
  );
  /** Ends of the row at which more tabs are hidden: "before" is the left end, "after" the right one. */
  protected readonly hiddenEnds = signal<('before' | 'after')[]>([]);
  private readonly loading = inject(LoadingService);
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly buttons = viewChildren<ElementRef<HTMLElement>>('tabButton');

  constructor() {
    afterRenderEffect(() => this.showSelected());
  }

  protected setTab(index: number): void {
    if (index === this.tabSelected()) this.tabTappedAgain.emit();
    else {
      this.loading.leaveTab();
      this.tabEmit.emit(index);
    }
  }

  protected updateEnds(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.strip().nativeElement;
    const hasHiddenTabs = [scrollLeft > 1, scrollLeft + clientWidth < scrollWidth - 1];
    this.hiddenEnds.set((['before', 'after'] as const).filter((_, index) => hasHiddenTabs[index]));
  }

  protected scrollTo(end: 'before' | 'after'): void {
    const strip = this.strip().nativeElement;
    const distance = strip.clientWidth / 2;
    strip.scrollBy({ left: end === 'after' ? distance : -distance, behavior: 'smooth' });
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
