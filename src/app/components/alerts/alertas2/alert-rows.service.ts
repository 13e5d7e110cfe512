import { computed, inject, Injectable, type Signal } from '@angular/core';
import type { Alerta } from '../../../models/alert';
import type { PicklistEntry } from '../../../models/picklist';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../../services/data/distribuidor-preferente-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { labelOrValue } from '../../../services/utils/picklists';
import { isInCategory, openingsType } from './alert-list';
import type { AlertRow } from './alert-row';

/**
 * Alert whose related records, such as its point of sale, are looked up only when they are read. This saves
 * time, because there are thousands of alerts, but only a few are on the screen.
 */
class Row implements AlertRow {
  constructor(
    readonly alerta: Alerta,
    private readonly sources: {
      accounts: AccountDataService;
      distributors: DistribuidorPreferenteDataService;
      objectives: Signal<PicklistEntry[]>;
      /** Whether the preferred distributors of the points of sale have been downloaded. */
      areDistributorsLoaded: Signal<boolean>;
    },
  ) {}

  get pdv() {
    return this.sources.accounts.findInPerimeter(this.alerta.Velmo_fld_pdv__c);
  }

  get objetivo() {
    return labelOrValue(this.alerta.Velmo_fld_objetivo__c, this.sources.objectives());
  }

  get distribuidor() {
    const { areDistributorsLoaded, distributors } = this.sources;
    if (!this.pdv || !areDistributorsLoaded()) return undefined;
    return distributors.getDistPreferenteByAccount(this.pdv.Id);
  }
}

/** Provides the unanswered alerts, each with its related records, such as the point of sale. */
@Injectable({ providedIn: 'root' })
export class AlertRowsService {
  private readonly alertas = inject(AlertasDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly sources = {
    accounts: inject(AccountDataService),
    distributors: inject(DistribuidorPreferenteDataService),
    objectives: inject(PicklistsService).of(this.alertas.apiName, 'Velmo_fld_objetivo__c'),
    areDistributorsLoaded: computed(() => this.downloads.isComplete('distribuidores')),
  };

  /** Returns the unanswered alerts of one point of sale, or of all points of sale if `pdv` is empty. */
  rowsOf(pdv: string, onlyOpenings: boolean): AlertRow[] {
    const alertas = pdv
      ? this.alertas.getAlertasCampanaSinRespuestaByPdv(pdv)
      : this.alertas.getAlertasCampanaSinRespuesta();
    const rows = alertas.map((alerta) => new Row(alerta, this.sources));
    return onlyOpenings ? rows.filter(isInCategory(openingsType)) : rows;
  }
}
