import { inject, Injectable } from '@angular/core';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecurrenciaVisitaDistService } from '../../../services/data/recurrencia-visita-dist.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { HttpService } from '../../../services/org/http.service';
import { isStr2IncludedInStr1 } from '../../../services/utils/texts';
import type { CarouselEntry, CarouselMode, DistributorEntry, OutletEntry } from '../carousel-entry';
import type { RecurrenceFilter } from '../recurrence-search-modal/recurrence-filter';

/** What each mode of the carousel offers. Each carousel has its own. */
@Injectable()
export class CarouselListsService {
  /** Ids of the clients without a visit; nothing until the org has named them. */
  listadoPdvs?: string[];

  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly distributorVisits = inject(RecurrenciaVisitaDistService);
  private readonly relations = inject(DistribuidorPreferenteDataService);
  private readonly users = inject(UserDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly http = inject(HttpService);

  /** Fails with the org; the former clients stay. */
  async downloadClients(): Promise<void> {
    const clients = await this.http.getApexRest<{ Id: string }[] | null | ''>(
      `visitasPdv?idUser=${this.users.userId}`,
    );
    this.listadoPdvs = (clients || []).map(({ Id }) => Id);
  }

  /** The whole list of a mode, as things stand now. */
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

  /** Whether a GCA user has been reminded of the point of sale; the others work without reminders. */
  isReminded({ cuenta }: OutletEntry): boolean {
    return this.profiles.isGCA && !!this.alertas.dameAlertasRecurrenciaPorPdv(cuenta.Id).length;
  }

  /** Keeps the points of sale that meet every filled field, and all distributors. */
  filter(entries: CarouselEntry[], filter: RecurrenceFilter): CarouselEntry[] {
    const { localidad, codPostal, distribuidorName, pdvName } = filter;
    // Blanks alone are no name.
    const served =
      distribuidorName.trim() &&
      new Set(this.relations.getDistPrefByName(distribuidorName).map((row) => row.KX_fld_pdv__c));
    return entries.filter((entry) => {
      if ('distribuidor' in entry) return true;
      const { Id, Name, BillingAddress } = entry.cuenta;
      return (
        passes(BillingAddress.city, localidad) &&
        passes(BillingAddress.postalCode, codPostal) &&
        passes(Name, pdvName) &&
        (!served || served.has(Id))
      );
    });
  }

  private clients(): Account[] {
    return (this.listadoPdvs ?? [])
      .map((id) => this.accounts.getAccountById(id))
      .filter((account) => account !== undefined);
  }

  private remindedFirst(entries: OutletEntry[]): OutletEntry[] {
    const reminded = new Set(entries.filter((entry) => this.isReminded(entry)));
    return [...reminded, ...entries.filter((entry) => !reminded.has(entry))];
  }
}

const outletEntries = (accounts: Account[], esVirtual = false): OutletEntry[] =>
  accounts.map((cuenta) => ({ cuenta, esVirtual }));

const passes = (value: string, wanted: string) => !wanted || isStr2IncludedInStr1(value, wanted);
