import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Tells screen readers what the modal around an element is: the toolkit draws its frame before the content is
 * there. The first name stays, as what comes later is a step of the same dialog.
 */
export function nameModal(element: HTMLElement, name: string): void {
  const frame = element.closest('ion-modal')?.shadowRoot?.querySelector('[role=dialog]');
  if (frame) frame.ariaLabel ||= name;
}

/** Base of every component that is shown as a modal or popover, and of what it closes with. */
@Directive()
export abstract class OverlayDirective<Result = undefined> {
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Closes nothing but the overlay around the component, however often it is called. Another overlay must
   * not close before this one has.
   */
  async close(result?: Result): Promise<void> {
    await this.element
      .closest<HTMLIonModalElement | HTMLIonPopoverElement>('ion-modal, ion-popover')
      ?.dismiss(result);
  }
}
