import { Injectable } from '@angular/core';
import { PreloadAllModules, type Route } from '@angular/router';
import { from, mergeMap, type Observable } from 'rxjs';

/**
 * Downloads the code of all pages in advance, because a page that was never loaded can't open without a
 * connection. Waits until the sign-in page is visible, so that it appears sooner on a slow line.
 */
@Injectable({ providedIn: 'root' })
export class PagePreloading extends PreloadAllModules {
  private readonly firstPage = new Promise((resolve) =>
    document.addEventListener('ionViewDidEnter', resolve, { capture: true, once: true }),
  );

  override preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return from(this.firstPage).pipe(mergeMap(() => super.preload(route, load)));
  }
}
