import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import type { Account } from '../../../models/account';
import { accountFacts } from '../../../models/account-facts';
import { noAccountFilters, type AccountFilters } from '../../../models/account-filters';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import {
  filterByFields,
  filterByFlags,
  validationField,
} from '../../../services/utils/account-filters';
import { FilterButtonComponent } from '../../basics/filter-button.component';
import { FiltrarCuentasModalComponent } from '../filtrar-cuentas-modal/filtrar-cuentas-modal.component';

/**
 * Search field and filter button above a list of accounts. The dialog with the list reads the matching
 * accounts from `accountsFiltered`.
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
  /**
   * Initial value of the filter "Desarrollo de botella": "Si", "No" or empty. The filter finds points of sale
   * that promoters look after.
   */
  readonly checkDesBotella = input('');
  /**
   * Whether the user selects accounts for a route. The filter form then has a filter for accounts that are
   * already selected for this route. The dialog with the list has to apply this filter itself.
   */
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
  /**
   * Whether the user has set a filter. By default, accounts that are marked for closing are hidden. This
   * doesn't count as a filter.
   */
  protected readonly isFiltered = computed(() =>
    Object.entries(this.filtros()).some(
      ([key, value]) => !['', 'Todos', key === 'checkBloqueado' ? 'No' : ''].includes(value),
    ),
  );

  /**
   * Data of all accounts for the search. It is computed in advance, because every typed letter starts a
   * search.
   */
  private readonly facts = computed(() =>
    this.accounts().map((account) =>
      Object.assign(accountFacts(account, this.segmentations.getSegmentacionByPdv(account.Id)), {
        account,
      }),
    ),
  );
  private readonly factsInFilters = computed(() =>
    filterByFlags(filterByFields(this.facts(), this.filtros()), this.filtros()),
  );
  readonly accountsFiltered = computed(() =>
    this.factsInFilters()
      .map(({ account }) => account)
      .filter(({ Name, KX_fld_municipio__c }) =>
        [Name, KX_fld_municipio__c].some((text) => validationField(text, this.inputSearchbar())),
      ),
  );

  protected async buscar(): Promise<void> {
    // Some filters need the segmentation. If its download fails, the user gets a message and can still use
    // the other filters.
    if ((await this.downloads.ensureComplete('segmentacion')) === undefined) return;
    const filtros = await this.notifications.openModal(FiltrarCuentasModalComponent, {
      filtros: this.filtros(),
      isRuta: this.isRuta(),
    });
    if (filtros) this.filtros.set(filtros);
  }
}
