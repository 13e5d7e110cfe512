import { Injectable } from '@angular/core';

/** On-screen keyboard of the tablet. Browsers don't report theirs, so it counts as closed there. */
@Injectable({ providedIn: 'root' })
export class OnScreenKeyboard {
  private isOpen = false;

  constructor() {
    addEventListener('keyboardDidShow', () => (this.isOpen = true));
    addEventListener('keyboardDidHide', () => (this.isOpen = false));
  }

  /**
   * Closes the keyboard. Resolves when the page has its full height again, but after a second at the latest. Returns
   * false if the user has meanwhile tapped another text field, so that the keyboard stays open.
   */
  async close(): Promise<boolean> {
    if (!this.isOpen) return true;
    (document.activeElement as HTMLElement | null)?.blur();
    await new Promise((resolve) => {
      addEventListener('keyboardDidHide', resolve, { once: true });
      setTimeout(resolve, 1000);
    });
    this.isOpen = !!document.activeElement?.matches('input, textarea');
    return !this.isOpen;
  }
}
