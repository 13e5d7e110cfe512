import { afterNextRender, Component, ElementRef, inject, input, signal } from '@angular/core';
import { iconoAcciones } from '../../../../constants/pictures';
import { IconButtonComponent } from '../../icon-button.component';

export interface RowAction {
  name: string;
  icon: string;
  color?: string;
  act: () => unknown;
}

/**
 * What can be done with a row of a table. It stands alone in the last cell, and comes over the others after a tap, or
 * a swipe of the row to the left.
 */
@Component({
  selector: 'app-row-menu',
  template: `
    @let title = 'Acciones de ' + of();
    @if (isOpen()) {
      <div role="group" [attr.aria-label]="title">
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
  // Not "click": iPads send none for a tap on a text or an empty place.
  host: { '(document:pointerdown)': 'closeOutside($event)' },
})
export class RowMenuComponent {
  /** What the row shows, for those who cannot see it. */
  readonly of = input.required<string | null>();
  readonly actions = input.required<RowAction[]>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly isOpen = signal(false);
  protected readonly iconoAcciones = iconoAcciones;

  constructor() {
    afterNextRender(() => this.followSwipes(this.element.closest('tr')!));
  }

  protected run(action: RowAction): void {
    this.isOpen.set(false);
    action.act();
  }

  /** Closes the menu when the user touches anything else on the page. */
  protected closeOutside({ target }: Event): void {
    if (!this.element.contains(target as Node)) this.isOpen.set(false);
  }

  /** A swipe to the left opens it, and one to the right closes it. */
  private followSwipes(row: HTMLElement): void {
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
