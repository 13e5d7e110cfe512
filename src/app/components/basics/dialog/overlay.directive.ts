import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Sets the name that screen readers use for the modal around an element. Keeps the name if the modal already
 * has one, because later names belong to steps of the same dialog.
 */
export function setModalLabel(element: HTMLElement, name: string): void {
  const frame = element.closest('ion-modal')?.shadowRoot?.querySelector('[role=dialog]');
  if (frame) frame.ariaLabel ||= name;
}

/**
 * Base class of components that are shown in a modal or popover. `Result` is the type of the value that they
 * return when they close.
 */
@Directive()
export abstract class OverlayDirective<Result = undefined> {
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Closes the modal or popover around this component. A second call doesn't close another one. Wait for the
   * returned promise before you close the next modal.
   */
  async close(result?: Result): Promise<void> {
    await this.element
      .closest<HTMLIonModalElement | HTMLIonPopoverElement>('ion-modal, ion-popover')
      ?.dismiss(result);
  }
}
