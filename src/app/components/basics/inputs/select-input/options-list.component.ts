import { Component, DestroyRef, inject, input, type AfterViewInit } from '@angular/core';
import { OverlayDirective } from '../../dialog/overlay.directive';
import type { SelectOption } from './select-option';

/** Options of a drop-down list, in a popover below the field. Returns the option that the user taps. */
@Component({
  selector: 'app-options-list',
  templateUrl: 'options-list.component.html',
  styleUrl: 'options-list.component.css',
  host: {
    role: 'listbox',
    '(keydown.arrowdown)': 'move($event, "nextElementSibling")',
    '(keydown.arrowup)': 'move($event, "previousElementSibling")',
  },
})
export class OptionsListComponent
  extends OverlayDirective<SelectOption<unknown>>
  implements AfterViewInit
{
  readonly options = input<SelectOption<unknown>[]>([]);
  readonly selected = input<unknown>();
  readonly disabled = input(false);

  private readonly destroyRef = inject(DestroyRef);

  /** Scrolls to the selected option. Waits until the popover has its final size. */
  ngAfterViewInit(): void {
    const resizeObserver = new ResizeObserver(() =>
      this.element.querySelector('[aria-selected=true]')?.scrollIntoView({ block: 'center' }),
    );
    resizeObserver.observe(this.element);
    this.destroyRef.onDestroy(() => resizeObserver.disconnect());
  }

  /** Moves the focus to the selected option or, if there is none, to the first one. */
  ionViewDidEnter(): void {
    const find = (selector: string) => this.element.querySelector<HTMLElement>(selector);
    (find('[aria-selected=true]') ?? find('button'))?.focus({ preventScroll: true });
  }

  /** Moves the focus to the next or the previous option. */
  protected move(event: Event, sibling: 'nextElementSibling' | 'previousElementSibling'): void {
    // The browser would also scroll the list.
    event.preventDefault();
    ((event.target as Element)[sibling] as HTMLElement | null)?.focus();
  }
}
