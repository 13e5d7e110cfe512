import { computed, inject, Injectable, type Signal } from '@angular/core';
import type { Alerta } from '../../../models/alert';
import type { PicklistEntry } from '../../../models/picklist';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { labelOrValue } from '../../../services/utils/picklists';
import { isInCategory, openings } from './alert-list';
import type { AlertRow } from './alert-row';

/** Looks up related records only when they are read: there are thousands of alerts, but few are drawn. */
class Row implements AlertRow {
  constructor(
    readonly alerta: Alerta,
    private readonly records: {
      accounts: AccountDataService;
      distributors: DistribuidorPreferenteDataService;
      objectives: Signal<PicklistEntry[]>;
      /** Whether it is known which distributors the points of sale prefer. */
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

/** Provides the unanswered alerts with their related records. */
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

  /** Returns the alerts of one point of sale, or all if `pdv` is empty, in the order of their store. */
  rowsOf(pdv: string, onlyOpenings: boolean): AlertRow[] {
    const alertas = pdv
      ? this.alertas.getAlertasCampanaSinRespuestaByPdv(pdv)
      : this.alertas.getAlertasCampanaSinRespuesta();
    const rows = alertas.map((alerta) => new Row(alerta, this.records));
    return onlyOpenings ? rows.filter(isInCategory(openings)) : rows;
  }
}
