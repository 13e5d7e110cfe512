import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
} from '@angular/core';

/** State of a long list, of which only the first rows are rendered. Usually a `RenderedRows`. */
interface LongList {
  /** Number of rows that are not rendered yet. */
  readonly hiddenCount: number;
  /** Changes when the user filters or sorts the list, but not when only its rows change. */
  readonly source: unknown;
  showMore(): void;
}

/**
 * End of a long list, of which only the first rows are rendered. Renders more rows as long as the end of the
 * list is visible or almost visible: after the user has scrolled down, and also if the rendered rows don't fill
 * the screen. After the user has filtered or sorted the list, scrolls up to its first row.
 *
 * Place it after the list, in an element that starts with the list. This element or one around it scrolls the
 * list, and needs the class `ion-content-scroll-host`. Content between the tags, such as a loading indicator,
 * is visible until all rows are rendered.
 */
@Component({
  selector: 'app-list-end',
  template: '@if (hiddenCount()) {<ng-content />}',
  // Browsers only notice elements that have a height.
  styles: ':host { display: block; min-height: 1px }',
})
export class ListEndComponent {
  readonly rows = input.required<LongList>();
  /** Distance from the visible part of the list at which its end counts as reached. */
  readonly distance = input('1000px');

  protected readonly hiddenCount = computed(() => this.rows().hiddenCount);
  private readonly source = computed(() => this.rows().source);

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const findScroller = () => nativeElement.closest('.ion-content-scroll-host');
    // Create a new observer after each change of `hiddenCount`, because an observer reports an element that
    // stays visible only once. The new rows may not fill the screen either.
    effect((onCleanup) => {
      if (!this.hiddenCount()) return;
      const observer = new IntersectionObserver(
        (entries) => entries.at(-1)!.isIntersecting && this.rows().showMore(),
        { root: findScroller(), rootMargin: this.distance() },
      );
      observer.observe(nativeElement);
      onCleanup(() => observer.disconnect());
    });
    // Scroll after the new rows are rendered, because their height limits the scroll position.
    afterRenderEffect(() => {
      this.source();
      const scroller = findScroller();
      if (scroller) scrollUpTo(nativeElement.parentElement!, scroller);
    });
  }
}

/** Scrolls up to the beginning of a list. Does nothing if the beginning is visible or further down. */
function scrollUpTo(list: Element, scroller: Element): void {
  const [listTop, scrollerTop] = [list, scroller].map(
    (element) => element.getBoundingClientRect().top,
  );
  // `scrollTop` is 0 unless the list and the scroller are the same element.
  const hiddenHeight = scrollerTop - listTop + list.scrollTop;
  if (hiddenHeight > 0) scroller.scrollTop -= hiddenHeight;
}
