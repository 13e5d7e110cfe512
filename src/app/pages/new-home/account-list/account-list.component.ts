import { Component, inject, input, viewChild, type ElementRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonInfiniteScroll, IonInfiniteScrollContent } from '@ionic/angular';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { AccountListService } from './account-list.service';

/**
 * What the lists of all tabs have around their cards. The tab puts the cards between the tags, a button for
 * the bar above them, as `empty` what is said when the tab has no accounts, and as `elsewhere` where else to look.
 */
@Component({
  selector: 'app-account-list',
  templateUrl: 'account-list.component.html',
  styleUrl: 'account-list.component.css',
  imports: [IonInfiniteScroll, IonInfiniteScrollContent, SelectInputComponent],
})
export class AccountListComponent {
  /** Is said when the search and the filters leave none. */
  readonly noMatch = input('No hay cuentas que coincidan. Cambie la búsqueda o los filtros.');

  /** If not, nobody knows how many accounts there are. */
  readonly isKnown = input(true);

  protected readonly list = inject(AccountListService);
  private readonly scrolled = viewChild.required<ElementRef<HTMLElement>>('scrolled');

  constructor() {
    this.list.renewed
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.scrolled().nativeElement.scrollTop = 0));
  }

  /** At the very end nothing more is promised. */
  protected doInfiniteDown(scroll: IonInfiniteScroll): void {
    const isWhole = this.list.sliceMax >= this.list.accounts.length;
    setTimeout(
      () => {
        if (!isWhole) this.list.sliceMax += 10;
        void scroll.complete();
      },
      isWhole ? 0 : 1000,
    );
  }
}
