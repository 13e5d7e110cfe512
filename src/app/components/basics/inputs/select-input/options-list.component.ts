import { CdkVirtualScrollViewport, ScrollingModule } from '@angular/cdk/scrolling';
import { Component, DestroyRef, inject, input, viewChild, type AfterViewInit } from '@angular/core';
import { OverlayDirective } from '../../dialog/overlay.directive';
import type { SelectOption } from './select-option';

/** The choices of a select, under its field. It closes with the option that was tapped. */
@Component({
  selector: 'app-options-list',
  templateUrl: 'options-list.component.html',
  styleUrl: 'options-list.component.css',
  imports: [ScrollingModule],
})
export class OptionsListComponent
  extends OverlayDirective<SelectOption<unknown>>
  implements AfterViewInit
{
  readonly options = input<SelectOption<unknown>[]>([]);
  readonly selected = input<unknown>();
  readonly disabled = input(false);

  private readonly viewport = viewChild.required(CdkVirtualScrollViewport);
  private readonly destroyed = inject(DestroyRef);

  /** The list has its height once the popover is on screen. */
  ngAfterViewInit(): void {
    const sizes = new ResizeObserver(() => {
      this.viewport().checkViewportSize();
      const selected = this.options().findIndex(({ value }) => value === this.selected());
      this.viewport().scrollToIndex(Math.max(0, selected - 2));
    });
    sizes.observe(this.element);
    this.destroyed.onDestroy(() => sizes.disconnect());
  }
}
