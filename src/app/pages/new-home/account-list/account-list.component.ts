import { Component, inject, input, viewChild, type ElementRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonInfiniteScroll, IonInfiniteScrollContent } from '@ionic/angular';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { AccountListService } from './account-list.service';

/**
 * Scrolling list that all tabs of the home page share, with a bar for the total and the sort order. The tab
 * provides the cards as content, and can add a button to the bar. An element with the attribute `empty` is
 * shown if the tab has no accounts. One with `elsewhere` is also shown if no account matches, and offers
 * other places to search.
 */
@Component({
  selector: 'app-account-list',
  templateUrl: 'account-list.component.html',
  styleUrl: 'account-list.component.css',
  imports: [IonInfiniteScroll, IonInfiniteScrollContent, SelectInputComponent],
})
export class AccountListComponent {
  /** Message if no account matches the search and the filters. */
  readonly noMatch = input('No hay cuentas que coincidan. Cambie la búsqueda o los filtros.');

  /** Whether the number of accounts is known. If not, the total is "–". */
  readonly isTotalKnown = input(true);

  protected readonly list = inject(AccountListService);
  private readonly scrollContainer = viewChild.required<ElementRef<HTMLElement>>('scrolled');

  constructor() {
    this.list.scrollToTop
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.scrollContainer().nativeElement.scrollTop = 0));
  }

  /** Draws ten more cards after a second. At the end of the list, hides the loading indicator immediately. */
  protected doInfiniteDown(scroll: IonInfiniteScroll): void {
    const isComplete = this.list.sliceMax >= this.list.accounts.length;
    setTimeout(
      () => {
        if (!isComplete) this.list.sliceMax += 10;
        void scroll.complete();
      },
      isComplete ? 0 : 1000,
    );
  }
}
