import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import type { Account } from '../../../models/account';
import { accountFacts } from '../../../models/account-facts';
import { noAccountFilters, type AccountFilters } from '../../../models/account-filters';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import {
  filterByFields,
  filterByMarks,
  validationField,
} from '../../../services/utils/account-filters';
import { FilterButtonComponent } from '../../basics/filter-button.component';
import { FiltrarCuentasModalComponent } from '../filtrar-cuentas-modal/filtrar-cuentas-modal.component';

/** How many rows a pick list draws. The search finds the others. */
export const mostRows = 30;

/**
 * The search field above a pick list, and the filters behind it. The dialog around it reads what they
 * leave of its accounts.
 */
@Component({
  selector: 'app-account-search',
  template: `
    <div class="field">
      <input
        #search
        type="search"
        placeholder="Nombre"
        aria-label="Nombre"
        (input)="inputSearchbar.set(search.value)"
      />
    </div>
    @if (hasFilters()) {
      <app-filter-button [isFiltered]="isFiltered()" (click)="buscar()" />
    }
  `,
  styleUrl: 'account-search.component.css',
  imports: [FilterButtonComponent],
})
export class AccountSearchComponent {
  readonly accounts = input<Account[]>([]);
  readonly hasFilters = input(true);
  /** Where the filter for bottle development starts: "Si", "No" or nothing. */
  readonly checkDesBotella = input('');
  /** Offers the filter for the assignment to a route, which the dialog applies itself. */
  readonly isRuta = input(false);

  private readonly segmentations = inject(SegmentacionDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly downloads = inject(DownloadsService);

  readonly inputSearchbar = signal('');
  readonly filtros = linkedSignal<AccountFilters>(() => ({
    ...noAccountFilters(),
    checkBloqueado: 'No',
    checkDesBotella: this.checkDesBotella(),
  }));
  /** Whether a filter is on. Hiding accounts that are marked for closing is normal and does not count. */
  protected readonly isFiltered = computed(() =>
    Object.entries(this.filtros()).some(
      ([key, value]) => !['', 'Todos', key === 'checkBloqueado' ? 'No' : ''].includes(value),
    ),
  );

  /** Made once: the list is searched at every letter. */
  private readonly facts = computed(() =>
    this.accounts().map((account) =>
      Object.assign(accountFacts(account, this.segmentations.getSegmentacionByPdv(account.Id)), {
        account,
      }),
    ),
  );
  private readonly accountsInFilters = computed(() =>
    filterByMarks(filterByFields(this.facts(), this.filtros()), this.filtros()),
  );
  readonly accountsFiltered = computed(() =>
    this.accountsInFilters()
      .map(({ account }) => account)
      .filter(({ Name, KX_fld_municipio__c }) =>
        [Name, KX_fld_municipio__c].some((text) => validationField(text, this.inputSearchbar())),
      ),
  );

  protected async buscar(): Promise<void> {
    // Who is told that it cannot be read has the other filters.
    await this.downloads.need('segmentacion');
    const filtros = await this.notifications.openModal(FiltrarCuentasModalComponent, {
      filtros: this.filtros(),
      isRuta: this.isRuta(),
    });
    if (filtros) this.filtros.set(filtros);
  }
}
