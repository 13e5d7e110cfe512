import { afterNextRender, type ElementRef, inject, Injector } from '@angular/core';

/**
 * Returns a function that scrolls a table to its end. Call it after you have added a row, to show that row.
 */
export function createEndScroller(table: () => ElementRef<HTMLElement>): () => void {
  const injector = inject(Injector);
  return () => {
    const { nativeElement } = table();
    afterNextRender(() => nativeElement.scrollTo({ top: nativeElement.scrollHeight }), {
      injector,
    });
  };
}
