import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Platform } from '@ionic/angular';

/**
 * Lets the tablet's back button do the same as the arrow on a page. Call this in the constructor of the page.
 * If `goBack` returns false, the button leaves the page, as on other pages.
 */
export function onTabletBack(goBack: () => unknown): void {
  const router = inject(Router);
  const { url } = router;
  const subscription = inject(Platform).backButton.subscribeWithPriority(1, (next) => {
    if (router.url !== url || goBack() === false) next();
  });
  inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
}
