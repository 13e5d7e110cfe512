import { computed, inject, Injectable, type Signal } from '@angular/core';
import type { Alerta } from '../../../models/alert';
import type { PicklistEntry } from '../../../models/picklist';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { labelOrValue } from '../../../services/utils/picklists';
import { isOf, openings } from './alert-list';
import type { AlertRow } from './alert-row';

/** What belongs to the alert is looked up where it is read: there are thousands of alerts, and a few are drawn. */
class Row implements AlertRow {
  constructor(
    readonly alerta: Alerta,
    private readonly records: {
      accounts: AccountDataService;
      distributors: DistribuidorPreferenteDataService;
      objectives: Signal<PicklistEntry[]>;
      /** Without the distributors, nobody knows that a point of sale prefers none. */
      areDistributorsRead: Signal<boolean>;
    },
  ) {}

  get pdv() {
    return this.records.accounts.getAccountById(this.alerta.Velmo_fld_pdv__c);
  }

  get objetivo() {
    return labelOrValue(this.alerta.Velmo_fld_objetivo__c, this.records.objectives());
  }

  get distribuidor() {
    const { areDistributorsRead, distributors } = this.records;
    if (!this.pdv || !areDistributorsRead()) return undefined;
    return distributors.getDistPreferenteByAccount(this.pdv.Id);
  }
}

/** Finds the alerts that wait for an answer, with what belongs to them. */
@Injectable({ providedIn: 'root' })
export class AlertRowsService {
  private readonly alertas = inject(AlertasDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly records = {
    accounts: inject(AccountDataService),
    distributors: inject(DistribuidorPreferenteDataService),
    objectives: inject(PicklistsService).of(this.alertas.apiName, 'Velmo_fld_objetivo__c'),
    areDistributorsRead: computed(() => this.downloads.isRead('distribuidores')),
  };

  /** In the order of their store, of one point of sale or, without its id, of all. */
  rowsOf(pdv: string, onlyOpenings: boolean): AlertRow[] {
    const alertas = pdv
      ? this.alertas.getAlertasCampanaSinRespuestaByPdv(pdv)
      : this.alertas.getAlertasCampanaSinRespuesta();
    const rows = alertas.map((alerta) => new Row(alerta, this.records));
    return onlyOpenings ? rows.filter(isOf(openings)) : rows;
  }
}
