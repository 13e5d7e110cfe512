import { Component, DestroyRef, inject, input, viewChild, type ElementRef } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { ListEndComponent } from '../../../components/basics/tables/list-end.component';
import { AccountListService } from './account-list.service';

/**
 * Scrolling list of account cards, which all tabs of the home page use. A bar above it has the total and the
 * sort order. Each tab puts its cards between the component's tags, and can add an `ion-button` for the bar.
 * An element with the attribute `empty` appears if the tab has no accounts. An element with the attribute
 * `elsewhere` appears whenever no card is visible, for example with buttons to search in other tabs.
 */
@Component({
  selector: 'app-account-list',
  templateUrl: 'account-list.component.html',
  styleUrl: 'account-list.component.css',
  host: { class: 'full-height' },
  imports: [IonSpinner, ListEndComponent, SelectInputComponent],
})
export class AccountListComponent {
  /** Message that appears if no account matches the search text and the filters. */
  readonly noMatch = input('No hay cuentas que coincidan. Cambie la búsqueda o los filtros.');

  /** Whether the number of accounts is known. If not, the bar shows "–" as the total. */
  readonly isTotalKnown = input(true);

  protected readonly list = inject(AccountListService);
  private readonly scrollContainer = viewChild.required<ElementRef<HTMLElement>>('scrolled');
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  /**
   * Renders ten more account cards. If the user has scrolled down almost to the end of the list, a loading
   * indicator is there for one second before that. Otherwise, the cards don't fill the screen yet, and the next
   * ones appear immediately.
   */
  protected readonly doInfiniteDown = (): void => {
    clearTimeout(this.timer);
    const delay = this.scrollContainer().nativeElement.scrollTop ? 1000 : 0;
    this.timer = setTimeout(() => (this.list.sliceMax += 10), delay);
  };
}
