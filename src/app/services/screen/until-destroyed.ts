import { DestroyRef, inject } from '@angular/core';

/** Returns a signal that aborts when the current component or service is destroyed. */
export function untilDestroyed(): AbortSignal {
  const controller = new AbortController();
  inject(DestroyRef).onDestroy(() => controller.abort());
  return controller.signal;
}
