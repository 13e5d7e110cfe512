import { Injectable } from '@angular/core';

/** On-screen keyboard of the tablet. Browsers don't report theirs, so it counts as closed there. */
@Injectable({ providedIn: 'root' })
export class OnScreenKeyboard {
  private isOpen = false;

  constructor() {
    addEventListener('keyboardDidShow', () => (this.isOpen = true));
    addEventListener('keyboardDidHide', () => (this.isOpen = false));
  }

  /** Closes the keyboard. Resolves when the page has its full height again, but after a second at the latest. */
  async close(): Promise<void> {
    if (!this.isOpen) return;
    (document.activeElement as HTMLElement | null)?.blur();
    await new Promise((resolve) => {
      addEventListener('keyboardDidHide', resolve, { once: true });
      setTimeout(resolve, 1000);
    });
  }
}
