import { inject, Injectable, signal } from '@angular/core';
import { noAccountFilters, type AccountFilters } from '../../../models/account-filters';
import type { homeAccount } from '../../../models/home-account';
import { NotificationsService } from '../../../services/screen/notifications.service';
import {
  filterByFields,
  filterByFlags,
  validationField,
} from '../../../services/utils/account-filters';
import { failedRequestMessage } from '../../../services/utils/messages';
import { OnlineFiltersService } from './online-filters.service';
import { sortAccounts, sortOptions, type SortKey } from './sort-accounts';

/**
 * List of accounts on the home page, with the user's search text, filters and sort order. Each tab fills it
 * with its own accounts when the user selects the tab.
 */
@Injectable()
export class AccountListService {
  /** Accounts of the selected tab, including those that the search and the filters hide. */
  all: homeAccount[] = [];
  /** Accounts that match the search and the filters, in the selected order. */
  accounts: homeAccount[] = [];
  /** Number of accounts whose cards are rendered. Increases when the user scrolls down. */
  sliceMax = 10;
  /**
   * Accounts that were removed from the tab. Their cards stay visible until the user searches, filters or
   * changes the tab, so that the other cards don't move under the user's finger.
   */
  readonly removedAccounts = new Set<homeAccount>();
  /** Sort orders that the user can select. `ordenadoPor` is the current one. */
  orderBy = sortOptions();
  ordenadoPor: SortKey | '' = 'fecha';
  /** Increases after the user has searched, filtered or sorted, so that the list scrolls to its top. */
  choiceCount = 0;
  inputSearchbar = '';
  /**
   * Tabs with all of the user's points of sale or distributors. If a search in "Mi Semana" finds nothing, the
   * user can repeat it in these tabs.
   */
  ownTabs: { label: string; search: () => void }[] = [];
  /** Filters that the filter dialog shows. */
  readonly dialogFilters = noAccountFilters();
  /**
   * Filters for the next search: those of the filter dialog, except filters that can't be applied. For
   * example, the org may not have responded, or the user has entered the code of an origin without its type.
   */
  private searchFilters = noAccountFilters();
  /** Filters that were applied to the current list. */
  private listFilters = noAccountFilters();
  /** Filters that the tab sets by itself, such as the one that hides accounts marked for closing. */
  private readonly tabFilters = noAccountFilters();
  /**
   * Whether filters that the user has set reduce the current list. Filters that the tab sets by itself don't
   * count.
   */
  readonly isFiltered = signal(false);
  /** Whether the org is still applying filters. Until it has responded, the previous list stays visible. */
  isFiltering = false;
  /** Increases with each search, so that late responses to earlier searches can be ignored. */
  private latestSearch = 0;
  /** Whether the user has searched or filtered the list since its tab was opened. */
  private isSearched = false;

  private readonly onlineFilters = inject(OnlineFiltersService);
  private readonly notifications = inject(NotificationsService);

  get renderedAccounts(): homeAccount[] {
    return this.accounts.slice(0, this.sliceMax);
  }

  get total(): number {
    return this.accounts.length - this.removedAccounts.size;
  }

  /**
   * Replaces the accounts of the list, and applies the function `filter` to them. `appliedFilters` describes
   * what this function does. Keeps the user's search text and filters, but they have no effect until the user
   * changes one of them.
   */
  show(
    all: homeAccount[],
    filter = (accounts: homeAccount[]) => accounts,
    appliedFilters: Partial<AccountFilters> = {},
  ): void {
    this.latestSearch++;
    this.isSearched = false;
    this.all = sortAccounts(all, this.ordenadoPor);
    this.setAccounts(filter(this.all), { ...this.tabFilters, ...appliedFilters });
  }

  /**
   * Replaces the accounts of the list, and applies only three of the user's filters: whether an account is
   * marked for closing, whether promoters look after it, and when it was registered.
   */
  showFiltered(all: homeAccount[]): void {
    const { checkBloqueado, checkDesBotella, fechaAlta } = this.searchFilters;
    const filters = { checkBloqueado, checkDesBotella, fechaAlta };
    this.show(all, (accounts) => filterByFlags(accounts, this.searchFilters), filters);
  }

  /**
   * Replaces the accounts of the selected tab after some of them have changed. If the user has searched or
   * filtered the list, applies the search text and the filters to the new accounts. Otherwise, calls
   * `showAll`, which shows the accounts in the same way as when the tab was opened.
   */
  async refresh(all: homeAccount[], showAll = () => this.show(all)): Promise<void> {
    if (!this.isSearched) return showAll();
    this.all = all;
    await this.search({ scrollsToTop: false });
  }

  /**
   * Prepares the list for another tab: sets the sort orders that the user can select, and the current one,
   * which is the first by default. At first, only ten account cards are rendered, and a search in the previous
   * tab has no effect.
   */
  reset(orderBy: SortKey[] = [], ordenadoPor: SortKey | '' = orderBy[0] ?? ''): void {
    this.orderBy = sortOptions(orderBy);
    this.ordenadoPor = ordenadoPor;
    this.sliceMax = 10;
    this.isSearched = false;
  }

  sort(key: SortKey | ''): void {
    this.ordenadoPor = key;
    this.accounts = sortAccounts(this.accounts, key);
    this.choiceCount++;
  }

  /**
   * Removes an account from the tab. Its card stays visible until the user searches, filters or changes the
   * tab.
   */
  remove(account: homeAccount): void {
    this.all = this.all.filter((other) => other !== account);
    if (this.accounts.includes(account)) this.removedAccounts.add(account);
  }

  setFilters(filtros: Partial<AccountFilters>): void {
    Object.assign(this.dialogFilters, filtros);
    Object.assign(this.searchFilters, filtros);
  }

  /**
   * Sets filters that belong to a tab, such as the one that hides accounts marked for closing. The filter
   * button doesn't show them as active, because the user hasn't set them.
   */
  setFiltersOfTab(filtros: Partial<AccountFilters>): void {
    Object.assign(this.tabFilters, filtros);
    this.setFilters(filtros);
  }

  /** Clears the filters that a tab has set by itself, except those that the user has changed since then. */
  clearFiltersOfTab(): void {
    for (const key of Object.keys(this.tabFilters) as (keyof AccountFilters)[]) {
      if (this.dialogFilters[key] === this.tabFilters[key]) this.setFilters({ [key]: '' });
      this.tabFilters[key] = '';
    }
  }

  /**
   * Applies the search text and all filters to the accounts of the selected tab. Some filters need a request
   * to the org. If it fails, tells the user, and searches again with the filters that worked before.
   */
  async search({ scrollsToTop = true } = {}): Promise<void> {
    const search = ++this.latestSearch;
    this.isSearched = true;
    const filters = this.takeFilters();
    const matchingAccounts = filterByFields(searchAccounts(this.all, this.inputSearchbar), filters);
    this.isFiltering = true;
    try {
      const filteredAccounts = await this.onlineFilters.filter(matchingAccounts, filters);
      if (search !== this.latestSearch) return;
      this.setAccounts(
        sortAccounts(filterByFlags(filteredAccounts, filters), this.ordenadoPor),
        filters,
      );
      if (scrollsToTop) this.choiceCount++;
    } catch (error) {
      console.error(error);
      if (search !== this.latestSearch) return;
      void this.notifications.showAlertAceptar(
        'Error',
        failedRequestMessage('obtener las cuentas', error),
      );
      this.searchFilters = { ...this.listFilters };
      await this.search();
    }
  }

  private setAccounts(accounts: homeAccount[], filters: AccountFilters): void {
    this.accounts = accounts;
    this.removedAccounts.clear();
    this.listFilters = filters;
    this.isFiltering = false;
    this.isFiltered.set(
      Object.entries(filters).some(
        ([key, value]) =>
          !['', 'Todos', this.tabFilters[key as keyof AccountFilters]].includes(value),
      ),
    );
  }

  /**
   * Returns the filters for a search. To filter by origin, the user enters a type and a code. If one of them
   * is missing, tells the user, and leaves out the filters for the origin and for the distributor.
   */
  private takeFilters(): AccountFilters {
    const { origen } = this.searchFilters;
    const codOrigen = this.searchFilters.codOrigen.trim();
    if (!origen === !codOrigen) return { ...this.searchFilters, codOrigen };
    this.searchFilters.origen = this.searchFilters.codOrigen = '';
    void this.notifications.showAlertAceptar(
      'Filtrar por orígen',
      `Debe introducir un ${origen ? 'código' : 'tipo'} de origen válido, por favor, inténtelo de nuevo`,
    );
    return { ...this.searchFilters, distribuidor: '' };
  }
}

/** Returns the accounts whose name, town or customer code contains the search text. */
const searchAccounts = (accounts: homeAccount[], text: string) =>
  accounts.filter(({ name, city, idCRM }) =>
    [name, city, idCRM].some((value) => validationField(value, text)),
  );
