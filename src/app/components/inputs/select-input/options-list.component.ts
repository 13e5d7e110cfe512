import { CdkVirtualScrollViewport, ScrollingModule } from '@angular/cdk/scrolling';
import {
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  viewChild,
  type AfterViewInit,
} from '@angular/core';
import { PopoverController } from '@ionic/angular';
import type { SelectOption } from './select-option';

/** The choices of a select, under its field. It closes with the option that was tapped. */
@Component({
  selector: 'app-options-list',
  templateUrl: 'options-list.component.html',
  styleUrl: 'options-list.component.css',
  imports: [ScrollingModule],
})
export class OptionsListComponent implements AfterViewInit {
  readonly options = input<SelectOption<unknown>[]>([]);
  readonly selected = input<unknown>();
  readonly disabled = input(false);

  protected readonly popovers = inject(PopoverController);
  private readonly viewport = viewChild.required(CdkVirtualScrollViewport);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly destroyed = inject(DestroyRef);

  /** The list has its height once the popover is on screen. */
  ngAfterViewInit(): void {
    const sizes = new ResizeObserver(() => {
      this.viewport().checkViewportSize();
      const selected = this.options().findIndex(({ value }) => value === this.selected());
      this.viewport().scrollToIndex(Math.max(0, selected - 2));
    });
    sizes.observe(this.element.nativeElement);
    this.destroyed.onDestroy(() => sizes.disconnect());
  }
}
