import { inject, Injectable } from '@angular/core';
import type { Navigation } from '@angular/router';
import { NavController } from '@ionic/angular';
import { PagesService } from './pages.service';

const stepBack = Symbol('step back');

/** Whether a navigation returns to an earlier page, by an arrow, the browser's or the tablet's back button. */
export const isStepBack = ({ trigger, extras }: Navigation): boolean =>
  trigger === 'popstate' || extras.info === stepBack;

/**
 * Navigation that does nothing if the user has left the page from which it starts. Otherwise, a page that
 * returns to its list after a slow save would take the user away from the page that they have opened since.
 */
@Injectable({ providedIn: 'root' })
export class PageNavigation extends NavController {
  private readonly pages = inject(PagesService);

  override navigateForward(
    ...[url, options]: Parameters<NavController['navigateForward']>
  ): Promise<boolean> {
    return this.pages.hasLeftPage ? Promise.resolve(false) : super.navigateForward(url, options);
  }

  override navigateBack(
    ...[url, options]: Parameters<NavController['navigateBack']>
  ): Promise<boolean> {
    return this.pages.hasLeftPage
      ? Promise.resolve(false)
      : super.navigateBack(url, { ...options, info: stepBack });
  }
}
