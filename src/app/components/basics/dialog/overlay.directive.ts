import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Sets the accessible name of the modal around an element, because Ionic draws the frame before the content
 * exists. Keeps the first name, because later ones belong to steps of the same dialog.
 */
export function setModalLabel(element: HTMLElement, name: string): void {
  const frame = element.closest('ion-modal')?.shadowRoot?.querySelector('[role=dialog]');
  if (frame) frame.ariaLabel ||= name;
}

/** Base class of components that are shown in a modal or popover. They close with a `Result`. */
@Directive()
export abstract class OverlayDirective<Result = undefined> {
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Closes only the overlay around this component, even if it is called several times. Wait for it before you
   * close another overlay.
   */
  async close(result?: Result): Promise<void> {
    await this.element
      .closest<HTMLIonModalElement | HTMLIonPopoverElement>('ion-modal, ion-popover')
      ?.dismiss(result);
  }
}
