import { Component, effect, ElementRef, inject, input, output } from '@angular/core';

/**
 * End of a long list, of which only the first rows are rendered. Emits `reached` as long as there are more rows
 * and the end of the list is visible or almost visible: after the user has scrolled down, and also if the
 * rendered rows don't fill the screen. The element that scrolls the list needs the class
 * `ion-content-scroll-host`. Content between the tags, such as a loading indicator, is visible until all rows
 * are rendered.
 */
@Component({
  selector: 'app-list-end',
  template: '@if (hiddenRows()) {<ng-content />}',
  // Browsers only notice elements that have a height.
  styles: ':host { display: block; min-height: 1px }',
})
export class ListEndComponent {
  /** Number of rows that are not rendered yet. */
  readonly hiddenRows = input.required<number>();
  /** Distance from the visible part of the list at which its end counts as reached. */
  readonly distance = input('1000px');
  readonly reached = output();

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    // Create a new observer after each change of `hiddenRows`, because an observer reports an element that
    // stays visible only once. The new rows may not fill the screen either.
    effect((onCleanup) => {
      if (!this.hiddenRows()) return;
      const observer = new IntersectionObserver(
        (entries) => entries.at(-1)!.isIntersecting && this.reached.emit(),
        {
          root: nativeElement.closest('.ion-content-scroll-host'),
          rootMargin: this.distance(),
        },
      );
      observer.observe(nativeElement);
      onCleanup(() => observer.disconnect());
    });
  }
}
