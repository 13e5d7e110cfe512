import { Component, DestroyRef, inject, input, type AfterViewInit } from '@angular/core';
import { OverlayDirective } from '../../dialog/overlay.directive';
import type { SelectOption } from './select-option';

/** Options of a drop-down list, in a popover below the field. Returns the option that the user taps. */
@Component({
  selector: 'app-options-list',
  templateUrl: 'options-list.component.html',
  styleUrl: 'options-list.component.css',
  host: { role: 'listbox' },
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
}
