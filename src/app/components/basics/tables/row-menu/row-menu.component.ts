import {
  afterNextRender,
  afterRenderEffect,
  Component,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { iconoAcciones } from '../../../../constants/pictures';
import { IconButtonComponent } from '../../icon-button.component';

export interface RowAction {
  name: string;
  icon: string;
  color?: string;
  act: () => unknown;
}

/**
 * Menu with actions for a table row. Place it alone in the last cell of the row. It opens over the other
 * cells when the user taps its button or swipes the row to the left.
 */
@Component({
  selector: 'app-row-menu',
  template: `
    @let title = 'Acciones de ' + rowName();
    @if (isOpen()) {
      <div #menu role="group" [attr.aria-label]="title">
        @for (action of actions(); track action.name) {
          <button type="button" [style.color]="action.color" (click)="run(action)">
            <img width="20" height="20" alt="" [src]="action.icon" />
            {{ action.name }}
          </button>
        }
      </div>
    }
    <button
      [icon]="iconoAcciones"
      [attr.aria-label]="title"
      [attr.aria-expanded]="isOpen()"
      (click)="isOpen.set(!isOpen())"
    ></button>
  `,
  styleUrl: 'row-menu.component.css',
  imports: [IconButtonComponent],
  host: {
    // Listen to "pointerdown", because iPads send no "click" event for a tap on text or on an empty area.
    '(document:pointerdown)': 'closeOutside($event)',
    // The columns get other widths when the user turns the tablet, and the menu would cover half a figure.
    '(window:orientationchange)': 'isOpen.set(false)',
  },
})
export class RowMenuComponent {
  /** Name of the row's record, for screen readers. */
  readonly rowName = input.required<string | null>();
  readonly actions = input.required<RowAction[]>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly menu = viewChild<ElementRef<HTMLElement>>('menu');

  protected readonly isOpen = signal(false);
  protected readonly iconoAcciones = iconoAcciones;

  constructor() {
    afterNextRender(() => this.listenForSwipes(this.element.closest('tr')!));
    afterRenderEffect(() => this.coverWholeCells(this.menu()?.nativeElement));
  }

  protected run(action: RowAction): void {
    this.isOpen.set(false);
    action.act();
  }

  /** Closes the menu when the user taps anything outside the menu. */
  protected closeOutside({ target }: Event): void {
    if (!this.element.contains(target as Node)) this.isOpen.set(false);
  }

  /** Widens the menu until it covers whole cells, because half a figure looks like another number. */
  private coverWholeCells(menu?: HTMLElement): void {
    if (!menu) return;
    const leftOf = (element: Element) => element.getBoundingClientRect().left;
    const left = leftOf(menu);
    const firstCell = [...menu.closest('tr')!.cells].findLast((cell) => leftOf(cell) <= left);
    if (firstCell) menu.style.paddingLeft = `${left - leftOf(firstCell)}px`;
  }

  /** Opens the menu when the user swipes the row to the left, and closes it when they swipe to the right. */
  private listenForSwipes(row: HTMLElement): void {
    let start: Touch | undefined;
    row.addEventListener('touchstart', ({ touches }) => (start = touches[0]), { passive: true });
    row.addEventListener('touchend', ({ changedTouches: [end] }) => {
      const { clientX, clientY } = start ?? end;
      const distance = clientX - end.clientX;
      if (Math.abs(distance) > 2 * Math.abs(clientY - end.clientY) + 40)
        this.isOpen.set(distance > 0);
    });
  }
}
