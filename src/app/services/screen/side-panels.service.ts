import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { MenuController } from '@ionic/angular';
import { topDialog } from './page-dialogs.service';
import { PagesService } from './pages.service';

/** Side panels of a page. At most one panel is open, and it closes when the user goes to another page. */
@Injectable({ providedIn: 'root' })
export class SidePanelsService {
  private readonly menus = inject(MenuController);
  private readonly pages = inject(PagesService);
  private latestPanel?: string;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd && this.latestPanel) void this.close(this.latestPanel);
    });
  }

  async open(panel: string): Promise<void> {
    const page = this.pages.currentUrl;
    this.latestPanel = panel;
    const returnFocus = rememberFocusedButton();
    await this.menus.enable(true, panel);
    const menu = await this.menus.get(panel);
    menu?.addEventListener('ionDidClose', returnFocus, { once: true });
    await this.menus.open(panel);
    // A panel that is still opening can't be closed. Close it now if the user has gone to another page
    // meanwhile.
    if (page !== this.pages.currentUrl) await this.close(panel);
  }

  close(panel: string): Promise<boolean> {
    return this.menus.close(panel);
  }
}

/**
 * Returns a function that moves the focus back to the button that the user has just pressed. After a tap, the
 * button doesn't keep the focus, because it would get a visible frame, but the Tab key still continues there. The
 * function does nothing if a dialog has opened meanwhile, because the focus has to stay in it.
 */
function rememberFocusedButton(): () => void {
  const { activeElement } = document;
  // Ionic's buttons contain the element that has the focus.
  const button = activeElement?.shadowRoot?.activeElement ?? activeElement;
  if (!(button instanceof HTMLButtonElement)) return () => undefined;
  const hasFrame = button.matches(':focus-visible');
  return () => {
    if (topDialog()) return;
    button.focus({ preventScroll: true });
    if (!hasFrame) button.blur();
  };
}
