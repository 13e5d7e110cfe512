import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import type { Navigation } from '@angular/router';
import { NavController } from '@ionic/angular';
import { PagesService } from './pages.service';

const homePage = '/mis-cuentas';

/** Whether a navigation returns to an earlier page, by an arrow, the browser's or the tablet's back button. */
export const isStepBack = ({ trigger, extras }: Navigation): boolean =>
  trigger === 'popstate' || !!extras.state?.['isStepBack'];

/**
 * Navigation that does nothing if the user has left the page from which it starts. Otherwise, a page that
 * returns to its list after a slow save would take the user away from the page that they have opened since.
 *
 * For Ionic, every step is a step forward, even if it is shown as a step back. With the direction "back", Ionic closes
 * all pages if the one to which the user returns is not open. The home page would then lose its search.
 */
@Injectable({ providedIn: 'root' })
export class PageNavigation extends NavController {
  private readonly pages = inject(PagesService);
  private readonly history = inject(Location);

  override navigateForward(
    ...[url, options]: Parameters<NavController['navigateForward']>
  ): Promise<boolean> {
    return this.pages.hasLeftPage ? Promise.resolve(false) : super.navigateForward(url, options);
  }

  /**
   * Returns to an earlier page. If that page is not open, opens it in place of the current one. Marks the new entry
   * in the browser's history for `back`, because the entry before it can be the same page.
   */
  override navigateBack(
    ...[url, options]: Parameters<NavController['navigateBack']>
  ): Promise<boolean> {
    return this.pages.hasLeftPage
      ? Promise.resolve(false)
      : super.navigateForward(url, {
          ...options,
          replaceUrl: true,
          animationDirection: 'back',
          state: { isStepBack: true },
        });
  }

  /** Does what the arrow of a page does: returns to the page from which the user has opened this one. */
  override back(): void {
    const entry = this.history.getState() as { isStepBack?: boolean } | null;
    if (entry?.isStepBack) void this.pop();
    else {
      this.setDirection('forward', true, 'back');
      this.history.back();
    }
  }

  /**
   * Does what the tablet's back button does: returns to the previous open page. If there is none, opens the home
   * page.
   */
  override async pop(): Promise<boolean> {
    if (await super.pop()) return true;
    return this.pages.currentUrl !== homePage && this.navigateBack(homePage);
  }
}
