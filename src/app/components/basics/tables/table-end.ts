import { afterNextRender, type ElementRef, inject, Injector } from '@angular/core';

/** Scrolls a table to its end once that is drawn: a line that the user has just added stands there. */
export function showingEndOf(table: () => ElementRef<HTMLElement>): () => void {
  const injector = inject(Injector);
  return () => {
    const { nativeElement } = table();
    afterNextRender(() => nativeElement.scrollTo({ top: nativeElement.scrollHeight }), {
      injector,
    });
  };
}
