import { Directive, ElementRef, inject } from '@angular/core';

/**
 * Sets the name by which screen readers announce the modal around an element. If the modal already has a
 * name, keeps it: a dialog with several steps is announced by the name of its first step.
 */
export function setModalLabel(element: HTMLElement, name: string): void {
  const frame = element.closest('ion-modal')?.shadowRoot?.querySelector('[role=dialog]');
  if (frame) frame.ariaLabel ||= name;
}

/**
 * Host element of dialogs with several steps. After the last field, the Tab key leads to the dialog's first
 * button. If that is in a hidden step, the focus would leave the dialog, so it leads to this element instead.
 */
export const stepsHost = { tabindex: '0' };

/**
 * Base class of components that are shown in a modal or popover. `Result` is the type of the value that they
 * return when they close.
 */
@Directive()
export abstract class OverlayDirective<Result = undefined> {
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Closes the modal or popover around this component. Calling it twice doesn't close another modal. Wait for
   * the returned promise before you close the next modal.
   */
  async close(result?: Result): Promise<void> {
    await this.element
      .closest<HTMLIonModalElement | HTMLIonPopoverElement>('ion-modal, ion-popover')
      ?.dismiss(result);
  }
}
