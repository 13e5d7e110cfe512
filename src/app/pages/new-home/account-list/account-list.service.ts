import { inject, Injectable, signal, type OnDestroy } from '@angular/core';
import { Subject } from 'rxjs';
import { noAccountFilters, type AccountFilters } from '../../../models/account-filters';
import type { homeAccount } from '../../../models/home-account';
import { NotificationsService } from '../../../services/screen/notifications.service';
import {
  filterByFields,
  filterByMarks,
  validationField,
} from '../../../services/utils/account-filters';
import { failedRequest } from '../../../services/utils/messages';
import { OnlineFiltersService } from './online-filters.service';
import { sortAccounts, sortOptions, type SortKey } from './sort-accounts';

/**
 * The list of the tab on show, as the user searches, filters and sorts it. Each home page has its own; a tab
 * puts its accounts there.
 */
@Injectable()
export class AccountListService implements OnDestroy {
  /** Everything that belongs to the list. */
  all: homeAccount[] = [];
  /** What the search and the filters leave, sorted. */
  accounts: homeAccount[] = [];
  /** How many of them are drawn. */
  sliceMax = 10;
  /** Those that no longer belong to the list. They keep their places for now: no row moves under a hand. */
  readonly gone = new Set<homeAccount>();
  /** What it can be sorted by, and what it is sorted by. */
  orderBy = sortOptions();
  ordenadoPor: SortKey | '' = 'fecha';
  /** The user has searched, filtered or sorted, and looks at the list from its top. */
  readonly renewed = new Subject<void>();
  inputSearchbar = '';
  /** The tabs that have all accounts of the user, for what he seeks among a few in vain. */
  ownTabs: { label: string; search: () => void }[] = [];
  /** As their form shows them. */
  readonly filtros = noAccountFilters();
  /** Those of the next search. A half-given origin is set aside, and so is what the org did not answer. */
  private inForce = noAccountFilters();
  /** Those that the list on show has passed. */
  private passed = noAccountFilters();
  /** Those that the tab sets by itself. */
  private readonly ofTab = noAccountFilters();
  /** Whether filters of the user's own have narrowed the list on show. */
  readonly isFiltered = signal(false);
  /** The org is asked which accounts pass; those of before are still on show. */
  isFiltering = false;
  /** The org's answer to an earlier search is not shown any more. */
  private searches = 0;

  private readonly onlineFilters = inject(OnlineFiltersService);
  private readonly notifications = inject(NotificationsService);

  /** The next user has nothing to do with the org's answer. */
  ngOnDestroy(): void {
    this.searches++;
  }

  get drawn(): homeAccount[] {
    return this.accounts.slice(0, this.sliceMax);
  }

  get total(): number {
    return this.accounts.length - this.gone.size;
  }

  /**
   * Takes another list, and shows what `choose` leaves of it. Search text and filters stay, and apply when the user
   * next changes them.
   */
  show(
    all: homeAccount[],
    choose = (accounts: homeAccount[]) => accounts,
    passed: Partial<AccountFilters> = {},
  ): void {
    this.searches++;
    this.all = sortAccounts(all, this.ordenadoPor);
    this.put(choose(this.all), { ...this.ofTab, ...passed });
  }

  /** As `show`, without what the filters for closing, bottle development and sign-up leave out. */
  showByMarks(all: homeAccount[]): void {
    const { checkBloqueado, checkDesBotella, fechaAlta } = this.inForce;
    const marks = { checkBloqueado, checkDesBotella, fechaAlta };
    this.show(all, (accounts) => filterByMarks(accounts, this.inForce), marks);
  }

  /** Takes the same list as it is now: searched, filtered and sorted as the one on show. */
  async renew(all: homeAccount[]): Promise<void> {
    const isWhole = this.accounts === this.all;
    this.show(all);
    if (!isWhole) await this.search();
  }

  /** Lets the list of another tab begin anew, sorted by this. */
  restart(orderBy: SortKey[] = [], ordenadoPor: SortKey | '' = orderBy[0] ?? ''): void {
    this.orderBy = sortOptions(orderBy);
    this.ordenadoPor = ordenadoPor;
    this.sliceMax = 10;
  }

  /** A list that is shown whole stays so. */
  sort(key: SortKey | ''): void {
    const isWhole = this.accounts === this.all;
    this.ordenadoPor = key;
    this.accounts = sortAccounts(this.accounts, key);
    if (isWhole) this.all = this.accounts;
    this.renewed.next();
  }

  /** The row leaves when the user next changes what is shown. */
  remove(account: homeAccount): void {
    this.all = this.all.filter((other) => other !== account);
    if (this.accounts.includes(account)) this.gone.add(account);
  }

  setFilters(filtros: Partial<AccountFilters>): void {
    Object.assign(this.filtros, filtros);
    Object.assign(this.inForce, filtros);
  }

  /** Filters that go with a tab, and are none of the user's own. */
  setFiltersOfTab(filtros: Partial<AccountFilters>): void {
    Object.assign(this.ofTab, filtros);
    this.setFilters(filtros);
  }

  /** Removes the filters that a tab has set by itself. Those that the user has changed since stay. */
  clearFiltersOfTab(): void {
    for (const key of Object.keys(this.ofTab) as (keyof AccountFilters)[]) {
      if (this.filtros[key] === this.ofTab[key]) this.setFilters({ [key]: '' });
      this.ofTab[key] = '';
    }
  }

  /**
   * Finds anew what passes the search and all filters. When the org does not answer, the filters of the list
   * on show apply again, to whatever is typed next too.
   */
  async search(): Promise<void> {
    const search = ++this.searches;
    const filters = this.getFilters();
    const found = filterByFields(searchAccounts(this.all, this.inputSearchbar), filters);
    this.isFiltering = true;
    try {
      const kept = await this.onlineFilters.filter(found, filters);
      if (search !== this.searches) return;
      this.put(sortAccounts(filterByMarks(kept, filters), this.ordenadoPor), filters);
      this.renewed.next();
    } catch (error) {
      console.error(error);
      if (search !== this.searches) return;
      void this.notifications.showAlertAceptar(
        'Error',
        failedRequest('obtener las cuentas', error),
      );
      this.inForce = { ...this.passed };
      await this.search();
    }
  }

  private put(accounts: homeAccount[], passed: AccountFilters): void {
    this.accounts = accounts;
    this.gone.clear();
    this.passed = passed;
    this.isFiltering = false;
    this.isFiltered.set(
      Object.entries(passed).some(
        ([key, value]) => !['', 'Todos', this.ofTab[key as keyof AccountFilters]].includes(value),
      ),
    );
  }

  /** The kind of an origin and its code go together; the distributor waits for them. */
  private getFilters(): AccountFilters {
    const { origen, codOrigen } = this.inForce;
    if (!origen === !codOrigen) return { ...this.inForce };
    this.inForce.origen = this.inForce.codOrigen = '';
    void this.notifications.showAlertAceptar(
      'Filtrar por orígen',
      `Debe introducir un ${origen ? 'código' : 'tipo'} de origen válido, por favor, inténtelo de nuevo`,
    );
    return { ...this.inForce, distribuidor: '' };
  }
}

/** The accounts whose name, town or customer code holds the text. */
const searchAccounts = (accounts: homeAccount[], text: string) =>
  accounts.filter(({ name, city, idCRM }) =>
    [name, city, idCRM].some((value) => validationField(value, text)),
  );
