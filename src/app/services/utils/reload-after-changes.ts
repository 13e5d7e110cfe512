import { effect, untracked, type ResourceRef, type Signal } from '@angular/core';

/**
 * Reloads a resource whenever `changeCount` has increased, and shows its previous value meanwhile. If the count
 * were a parameter of the resource, the value would disappear during each download.
 */
export function reloadAfterChanges(
  resource: ResourceRef<unknown>,
  changeCount: Signal<number>,
): void {
  let knownCount = untracked(changeCount);
  effect(() => {
    // A resource can't be reloaded during a download. Wait for its end, because the response may be outdated.
    if (resource.isLoading() || changeCount() === knownCount) return;
    knownCount = changeCount();
    untracked(() => resource.reload());
  });
}
