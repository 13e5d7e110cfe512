import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { noAccountFilters, type AccountFilters } from '../../../models/account-filters';
import type { homeAccount } from '../../../models/home-account';
import { NotificationsService } from '../../../services/notifications.service';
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
export class AccountListService {
  /** Everything that belongs to the list. */
  all: homeAccount[] = [];
  /** What the search and the filters leave, sorted. */
  accounts: homeAccount[] = [];
  /** How many of them are drawn. */
  sliceMax = 10;
  /** What it can be sorted by, and what it is sorted by. */
  orderBy = sortOptions();
  ordenadoPor: SortKey | '' = '';
  /** The user has searched, filtered or sorted, and looks at the list from its top. */
  readonly renewed = new Subject<void>();
  inputSearchbar = '';
  /** As their form shows them, and as they are in force: a half-given origin is set aside. */
  readonly filtros = noAccountFilters();
  private readonly inForce = noAccountFilters();
  /** The org's answer to an earlier search is not shown any more. */
  private searches = 0;

  private readonly onlineFilters = inject(OnlineFiltersService);
  private readonly notifications = inject(NotificationsService);

  get drawn(): homeAccount[] {
    return this.accounts.slice(0, this.sliceMax);
  }

  /** Takes another list. Search text and filters stay, and apply when the user next changes them. */
  show(all: homeAccount[], accounts = all): void {
    this.searches++;
    this.all = all;
    this.accounts = accounts;
  }

  /** As `show`, without what the filters for closing, bottle development and sign-up leave out. */
  showByMarks(all: homeAccount[]): void {
    this.show(all, filterByMarks(all, this.inForce));
  }

  /** Lets the list begin anew, in its own order. */
  restart(orderBy: SortKey[] = []): void {
    this.orderBy = sortOptions(orderBy);
    this.ordenadoPor = '';
    this.sliceMax = 10;
  }

  /** A list that is shown whole keeps the order for the next time. */
  sort(key: SortKey | ''): void {
    const isWhole = this.accounts === this.all;
    this.ordenadoPor = key;
    this.accounts = sortAccounts(this.accounts, key);
    if (isWhole) this.all = this.accounts;
    this.renewed.next();
  }

  remove(id: string): void {
    this.all = this.all.filter((account) => account.id !== id);
    this.accounts = this.accounts.filter((account) => account.id !== id);
  }

  setFilters(filtros: Partial<AccountFilters>): void {
    Object.assign(this.filtros, filtros);
    Object.assign(this.inForce, filtros);
  }

  /** Finds anew what passes the search and all filters. After a failure the list stays as it was. */
  async search(): Promise<void> {
    const search = ++this.searches;
    const found = filterByFields(searchAccounts(this.all, this.inputSearchbar), this.inForce);
    try {
      const kept = this.isOriginWhole()
        ? await this.onlineFilters.filter(found, this.inForce)
        : found;
      if (search !== this.searches) return;
      this.accounts = sortAccounts(filterByMarks(kept, this.inForce), this.ordenadoPor);
      this.renewed.next();
    } catch (error) {
      console.error(error);
      if (search === this.searches)
        void this.notifications.showAlertAceptar(
          'Error',
          failedRequest('obtener las cuentas', error),
        );
    }
  }

  /** The kind of an origin and its code go together. */
  private isOriginWhole(): boolean {
    const { origen, codOrigen } = this.inForce;
    if (!origen === !codOrigen) return true;
    this.inForce.origen = this.inForce.codOrigen = '';
    void this.notifications.showAlertAceptar(
      'Filtrar por orígen',
      `Debe introducir un ${origen ? 'código' : 'tipo'} de origen válido, por favor, inténtelo de nuevo`,
    );
    return false;
  }
}

/** The accounts whose name, town or customer code holds the text. */
const searchAccounts = (accounts: homeAccount[], text: string) =>
  accounts.filter(({ name, city, idCRM }) =>
    [name, city, idCRM].some((value) => validationField(value, text)),
  );
