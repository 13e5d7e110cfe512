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
 * The tabs of a screen, or with `class="pills"` the pages inside one of them. The screen decides which one is
 * shown. A strip that does not fit scrolls sideways, to the one on show, and fades where it goes on. A single tab
 * leads nowhere and is hidden, unless its name tells the user something: `isChoice`.
 */
@Component({
  selector: 'app-account-tabs',
  template: `
    <div #strip role="tablist" [class]="ends()" (scroll)="noteEnds()">
      @for (tab of shown(); track tab) {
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
    '[hidden]': '!shown().length',
    // Whoever turns the tablet sees less of it, or more.
    '(window:resize)': 'showSelected()',
  },
})
export class AccountTabsComponent {
  readonly tabs = input<string[]>([]);
  readonly tabSelected = input(0);
  /** The tabs are what the user chooses from, such as plans. A single one is chosen by the screen, and shown. */
  readonly isChoice = input(false);
  /** For a strip on a green ground. */
  readonly white = input(false);
  /** Another one was tapped, by its place. */
  readonly tabEmit = output<number>();
  /** The one on show was tapped: a page inside it leads back there. */
  readonly tabTappedAgain = output<void>();

  protected readonly shown = computed(() =>
    this.tabs().length > 1 || this.isChoice() ? this.tabs() : [],
  );
  /** At which ends there is more. */
  protected readonly ends = signal('');
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly buttons = viewChildren<ElementRef<HTMLElement>>('tabButton');

  constructor() {
    afterRenderEffect(() => this.showSelected());
  }

  protected setTab(index: number): void {
    if (index === this.tabSelected()) this.tabTappedAgain.emit();
    else this.tabEmit.emit(index);
  }

  protected noteEnds(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.strip().nativeElement;
    const isCut = [scrollLeft > 1, scrollLeft + clientWidth < scrollWidth - 1];
    this.ends.set(['before', 'after'].filter((_, end) => isCut[end]).join(' '));
  }

  protected showSelected(): void {
    const button = this.buttons()[this.tabSelected()]?.nativeElement;
    const strip = this.strip().nativeElement;
    if (button)
      strip.scrollLeft =
        button.offsetLeft - strip.offsetLeft - (strip.clientWidth - button.offsetWidth) / 2;
    this.noteEnds();
  }
}
