import { inject, Injectable } from '@angular/core';
import type { PicklistEntry } from '../../models/picklist';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { DistribuidorPreferenteDataService } from '../../services/data/distribuidor-preferente-data.service';
import { getLabelByPicklistValue } from '../../services/utils/picklists';
import { openings } from './alert-list';
import type { AlertRow } from './alert-row';

/** Finds the alerts that wait for an answer, with what belongs to them. */
@Injectable({ providedIn: 'root' })
export class AlertRowsService {
  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly distributors = inject(DistribuidorPreferenteDataService);

  /** In the order of their store, of one point of sale or, without its id, of all. */
  rowsOf(pdv: string, onlyOpenings: boolean, objectives: PicklistEntry[]): AlertRow[] {
    const alertas = pdv
      ? this.alertas.getAlertasCampanaSinRespuestaByPdv(pdv)
      : this.alertas.getAlertasCampanaSinRespuesta();
    return alertas
      .filter(({ RecordType }) => !onlyOpenings || RecordType.DeveloperName === openings)
      .map((alerta) => {
        const account = this.accounts.getAccountById(alerta.Velmo_fld_pdv__c);
        return {
          alerta,
          pdv: account,
          objetivo: getLabelByPicklistValue(alerta.Velmo_fld_objetivo__c, objectives),
          distribuidor: account && this.distributors.getDistPreferenteByAccount(account.Id),
        };
      });
  }
}
