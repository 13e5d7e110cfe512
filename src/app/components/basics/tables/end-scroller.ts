import { afterNextRender, type ElementRef, inject, Injector } from '@angular/core';

/** Returns a function that scrolls a table to its end after the next rendering, to show an added row. */
export function createEndScroller(table: () => ElementRef<HTMLElement>): () => void {
  const injector = inject(Injector);
  return () => {
    const { nativeElement } = table();
    afterNextRender(() => nativeElement.scrollTo({ top: nativeElement.scrollHeight }), {
      injector,
    });
  };
}
