import { inject, Injectable } from '@angular/core';
import type { Account } from '../../../models/account';
import type { RecurrenciaVisitaDistribuidor } from '../../../models/distributor-recurrence';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import type { RecordStore, StoredRecord } from '../../../services/data/record-store';
import { RecurrenciaVisitaDistService } from '../../../services/data/recurrencia-visita-dist.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { HttpService } from '../../../services/org/http.service';
import { shortId } from '../../../services/utils/short-id';
import { isStr2IncludedInStr1 } from '../../../services/utils/texts';
import type { CarouselEntry, CarouselMode, DistributorEntry, OutletEntry } from '../carousel-entry';
import type { RecurrenceFilter } from '../recurrence-search-modal/recurrence-filter';

/** Fields of an account that determine whether the account is due for a visit. */
const accountFields: (keyof Account)[] = [
  'KX_fld_bloqueado__c',
  'KX_fld_fechadeAlerta__c',
  'KX_fld_isRecurrencyPlanned__c',
  'Velmo_fld_habilitadoParaTelematicas__c',
  'Velmo_fld_motivoCierreVisitaRec__c',
];
const recurrenceFields: (keyof RecurrenciaVisitaDistribuidor)[] = [
  'Velmo_fld_fechaAlerta__c',
  'Velmo_fld_recurrencia__c',
];

/**
 * Creates the lists of accounts that the carousel proposes for a visit. Each carousel has its own instance of
 * this service.
 */
@Injectable()
export class CarouselListsService {
  /** IDs of the points of sale that the user has never visited. Undefined until the org has responded. */
  listadoPdvs?: string[];

  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly distributorVisits = inject(RecurrenciaVisitaDistService);
  private readonly relations = inject(DistribuidorPreferenteDataService);
  private readonly users = inject(UserDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly http = inject(HttpService);

  /**
   * Downloads the list of points of sale that the user has never visited. If that fails, throws the error and
   * keeps the previous list.
   */
  async downloadClients(): Promise<void> {
    const clients = await this.http.getApexRest<{ Id: string }[] | null | ''>(
      `visitasPdv?idUser=${this.users.userId}`,
    );
    this.listadoPdvs = (clients || []).map(({ Id }) => Id);
  }

  /** Returns all entries of one of the carousel's lists, before the user's filter is applied. */
  entriesOf(mode: CarouselMode): CarouselEntry[] {
    switch (mode) {
      case 'critica':
        return outletEntries(this.alertas.dameAlertasRecurrencia());
      case 'recurrencia':
        return this.remindedFirst([
          ...outletEntries(this.accounts.getVisitasVirtuales(), true),
          ...outletEntries(this.accounts.getRecurrenceAccount()),
        ]);
      case 'cliente':
        return this.remindedFirst(outletEntries(this.clients()));
      case 'recurrenciaDistribuidor':
        return this.distributorVisits
          .getVisitasRecurrenciaDistribuidor(this.users.userId)
          .map((distribuidor): DistributorEntry => ({ distribuidor }));
    }
  }

  /**
   * Whether the visit that a card proposes is still due. Asks the org, because a colleague may have planned
   * or cancelled the visit since the sign-in.
   */
  async isStillDue(entry: CarouselEntry, mode: CarouselMode): Promise<boolean> {
    // Unvisited points of sale have no date on which a visit is due, so there is nothing to check.
    if (mode === 'cliente') return true;
    if ('distribuidor' in entry)
      await this.refreshFields(this.distributorVisits, entry.distribuidor, recurrenceFields);
    else
      await Promise.all([
        this.refreshFields(this.accounts, entry.cuenta, accountFields),
        ...this.alertas
          .dameAlertasRecurrenciaPorPdv(entry.cuenta.Id)
          .map((alerta) => this.refreshFields(this.alertas, alerta, ['Velmo_fld_alertaActiva__c'])),
      ]);
    return this.entriesOf(mode).some((one) => keyOf(one) === keyOf(entry));
  }

  /**
   * Whether the point of sale has visit reminders that the user can close. Always false for GCC users, because the
   * reminders belong to GCA users.
   */
  hasReminders({ cuenta }: OutletEntry): boolean {
    return this.profiles.isGCA && !!this.alertas.dameAlertasRecurrenciaPorPdv(cuenta.Id).length;
  }

  /**
   * Returns the entries of one of the carousel's lists that match the user's filter. Visits to distributors
   * always match.
   */
  filter(entries: CarouselEntry[], filter: RecurrenceFilter): CarouselEntry[] {
    const { localidad, codPostal, distribuidorName, pdvName } = filter;
    // Ignore the filter for the distributor if it only consists of spaces.
    const servedOutlets =
      distribuidorName.trim() &&
      new Set(this.relations.getDistPrefByName(distribuidorName).map((row) => row.KX_fld_pdv__c));
    return entries.filter((entry) => {
      if ('distribuidor' in entry) return true;
      const { Id, Name, BillingAddress } = entry.cuenta;
      return (
        matchesFilter(BillingAddress.city, localidad) &&
        matchesFilter(BillingAddress.postalCode, codPostal) &&
        matchesFilter(Name, pdvName) &&
        (!servedOutlets || servedOutlets.has(Id))
      );
    });
  }

  private async refreshFields<T extends StoredRecord>(
    store: RecordStore<T>,
    record: T,
    fields: (keyof T & string)[],
  ): Promise<void> {
    const row = await this.http.getRecord<Partial<T>>(store.apiName, record.Id!, fields);
    if (row) store.noteUpdated(record, row);
    else store.noteDeleted(record);
  }

  private clients(): Account[] {
    const accounts = new Map(
      this.accounts.getAccounts().map((account) => [shortId(account.Id), account]),
    );
    return (this.listadoPdvs ?? [])
      .map((id) => accounts.get(shortId(id)))
      .filter((account) => account !== undefined);
  }

  private remindedFirst(entries: OutletEntry[]): OutletEntry[] {
    const withReminders = new Set(entries.filter((entry) => this.hasReminders(entry)));
    return [...withReminders, ...entries.filter((entry) => !withReminders.has(entry))];
  }
}

const keyOf = (entry: CarouselEntry) =>
  'cuenta' in entry ? `${entry.cuenta.Id} ${entry.esVirtual}` : entry.distribuidor.Id;

const outletEntries = (accounts: Account[], esVirtual = false): OutletEntry[] =>
  accounts.map((cuenta) => ({ cuenta, esVirtual }));

const matchesFilter = (value: string, searchText: string) =>
  !searchText || isStr2IncludedInStr1(value, searchText);
