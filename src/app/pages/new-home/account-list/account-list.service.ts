import { inject, Injectable, signal, type OnDestroy } from '@angular/core';
import { Subject } from 'rxjs';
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
 * List of accounts in the current tab, with the user's search text, filters and sort order. Each home page
 * has its own instance, and each tab puts its accounts there.
 */
@Injectable()
export class AccountListService implements OnDestroy {
  /** All accounts of the tab, including those that the search and the filters hide. */
  all: homeAccount[] = [];
  /** Accounts that match the search and the filters, in the selected order. */
  accounts: homeAccount[] = [];
  /** Number of accounts that are drawn. Increases when the user scrolls. */
  sliceMax = 10;
  /**
   * Accounts that no longer belong to the list. They stay visible until the list changes, so that no row
   * moves under the user's finger.
   */
  readonly removedAccounts = new Set<homeAccount>();
  /** Available sort orders. `ordenadoPor` is the selected one. */
  orderBy = sortOptions();
  ordenadoPor: SortKey | '' = 'fecha';
  /** Emits after the user has searched, filtered or sorted, so that the list scrolls to its top. */
  readonly scrollToTop = new Subject<void>();
  inputSearchbar = '';
  /** Tabs with all of the user's accounts. "Mi Semana" offers to search there if it has no match itself. */
  ownTabs: { label: string; search: () => void }[] = [];
  /** Filters as the filter dialog shows them. */
  readonly filtros = noAccountFilters();
  /**
   * Filters for the next search. Unlike `filtros`, they leave out an incomplete origin, and filters that the
   * org could not apply.
   */
  private nextFilters = noAccountFilters();
  /** Filters that were applied to the current list. */
  private appliedFilters = noAccountFilters();
  /** Filters that the tab sets by itself, such as the one that hides accounts marked for closing. */
  private readonly tabFilters = noAccountFilters();
  /** Whether the user's own filters were applied to the current list. */
  readonly isFiltered = signal(false);
  /** Whether the org is still applying filters. Meanwhile, the previous list stays visible. */
  isFiltering = false;
  /** Increases with each search, so that late responses to earlier ones can be ignored. */
  private latestSearch = 0;

  private readonly onlineFilters = inject(OnlineFiltersService);
  private readonly notifications = inject(NotificationsService);

  /** Ignores late responses, because the next user would otherwise see their error messages. */
  ngOnDestroy(): void {
    this.latestSearch++;
  }

  get renderedAccounts(): homeAccount[] {
    return this.accounts.slice(0, this.sliceMax);
  }

  get total(): number {
    return this.accounts.length - this.removedAccounts.size;
  }

  /**
   * Shows another list, reduced by `filter`. The user's search text and filters are kept, but only apply when
   * the user next changes them. `appliedFilters` names the filters that `filter` applies.
   */
  show(
    all: homeAccount[],
    filter = (accounts: homeAccount[]) => accounts,
    appliedFilters: Partial<AccountFilters> = {},
  ): void {
    this.latestSearch++;
    this.all = sortAccounts(all, this.ordenadoPor);
    this.setAccounts(filter(this.all), { ...this.tabFilters, ...appliedFilters });
  }

  /**
   * Does the same as `show`, but immediately applies the filters for closing, bottle development and sign-up
   * date.
   */
  showFiltered(all: homeAccount[]): void {
    const { checkBloqueado, checkDesBotella, fechaAlta } = this.nextFilters;
    const filters = { checkBloqueado, checkDesBotella, fechaAlta };
    this.show(all, (accounts) => filterByFlags(accounts, this.nextFilters), filters);
  }

  /** Updates the current list after its accounts have changed, and repeats the search if there was one. */
  async refresh(all: homeAccount[]): Promise<void> {
    const isComplete = this.accounts === this.all;
    this.show(all);
    if (!isComplete) await this.search();
  }

  /**
   * Resets the sort order and the number of drawn cards for another tab. The first sort order is the default.
   */
  reset(orderBy: SortKey[] = [], ordenadoPor: SortKey | '' = orderBy[0] ?? ''): void {
    this.orderBy = sortOptions(orderBy);
    this.ordenadoPor = ordenadoPor;
    this.sliceMax = 10;
  }

  /**
   * Sorts the current list. If it is complete, `accounts` and `all` stay the same array, because `refresh`
   * uses this to find out whether the list was searched.
   */
  sort(key: SortKey | ''): void {
    const isComplete = this.accounts === this.all;
    this.ordenadoPor = key;
    this.accounts = sortAccounts(this.accounts, key);
    if (isComplete) this.all = this.accounts;
    this.scrollToTop.next();
  }

  /** Removes an account. Its card stays visible until the user next changes the list. */
  remove(account: homeAccount): void {
    this.all = this.all.filter((other) => other !== account);
    if (this.accounts.includes(account)) this.removedAccounts.add(account);
  }

  setFilters(filtros: Partial<AccountFilters>): void {
    Object.assign(this.filtros, filtros);
    Object.assign(this.nextFilters, filtros);
  }

  /** Sets filters on behalf of a tab. They don't count as the user's own. */
  setFiltersOfTab(filtros: Partial<AccountFilters>): void {
    Object.assign(this.tabFilters, filtros);
    this.setFilters(filtros);
  }

  /** Clears the filters that a tab has set by itself, unless the user has changed them since. */
  clearFiltersOfTab(): void {
    for (const key of Object.keys(this.tabFilters) as (keyof AccountFilters)[]) {
      if (this.filtros[key] === this.tabFilters[key]) this.setFilters({ [key]: '' });
      this.tabFilters[key] = '';
    }
  }

  /**
   * Applies the search text and all filters. If the org does not respond, tells the user and returns to the
   * filters of the current list, also for later searches.
   */
  async search(): Promise<void> {
    const search = ++this.latestSearch;
    const filters = this.getFilters();
    const matchingAccounts = filterByFields(searchAccounts(this.all, this.inputSearchbar), filters);
    this.isFiltering = true;
    try {
      const filteredAccounts = await this.onlineFilters.filter(matchingAccounts, filters);
      if (search !== this.latestSearch) return;
      this.setAccounts(
        sortAccounts(filterByFlags(filteredAccounts, filters), this.ordenadoPor),
        filters,
      );
      this.scrollToTop.next();
    } catch (error) {
      console.error(error);
      if (search !== this.latestSearch) return;
      void this.notifications.showAlertAceptar(
        'Error',
        failedRequestMessage('obtener las cuentas', error),
      );
      this.nextFilters = { ...this.appliedFilters };
      await this.search();
    }
  }

  private setAccounts(accounts: homeAccount[], filters: AccountFilters): void {
    this.accounts = accounts;
    this.removedAccounts.clear();
    this.appliedFilters = filters;
    this.isFiltering = false;
    this.isFiltered.set(
      Object.entries(filters).some(
        ([key, value]) =>
          !['', 'Todos', this.tabFilters[key as keyof AccountFilters]].includes(value),
      ),
    );
  }

  /**
   * Returns the filters for a search. The type and the code of an origin only work together: if one is
   * missing, tells the user and ignores the other. This search then ignores the distributor too.
   */
  private getFilters(): AccountFilters {
    const { origen, codOrigen } = this.nextFilters;
    if (!origen === !codOrigen) return { ...this.nextFilters };
    this.nextFilters.origen = this.nextFilters.codOrigen = '';
    void this.notifications.showAlertAceptar(
      'Filtrar por orígen',
      `Debe introducir un ${origen ? 'código' : 'tipo'} de origen válido, por favor, inténtelo de nuevo`,
    );
    return { ...this.nextFilters, distribuidor: '' };
  }
}

/** Returns the accounts whose name, town or customer code contains the text. */
const searchAccounts = (accounts: homeAccount[], text: string) =>
  accounts.filter(({ name, city, idCRM }) =>
    [name, city, idCRM].some((value) => validationField(value, text)),
  );
