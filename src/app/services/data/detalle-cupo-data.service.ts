import { Injectable } from '@angular/core';
import { syncDownDetallesCupo } from '../../constants/downloads';
import { DetalleCupo } from '../../models/trade-marketing';
import { isAlive, RecordStore } from './record-store';

/** How much of each promotional sheet the users may ask for. */
@Injectable({ providedIn: 'root' })
export class DetalleCupoDataService extends RecordStore<DetalleCupo> {
  readonly apiName = 'Velmo_obj_detalleCupo__c';
  protected readonly type = DetalleCupo;

  readonly setDetallesCupo = this.set;
  readonly getDetallesCupo = this.list;

  /** Reads all quotas again. Without an answer they stay as they are. */
  refresh(): Promise<void> {
    return this.reread(syncDownDetallesCupo.target.query, false);
  }

  /** A user without a quota in force has an empty one. */
  getDetalleCupoByUserAndFicha(idUser: string, idFicha: string, userDT: string): DetalleCupo {
    return (
      this.by('Velmo_fld_fichaPromocional__c', idFicha).find(
        (quota) =>
          isAlive(quota) &&
          quota.Velmo_fld_usuario__c === idUser &&
          quota.Velmo_fld_DT__c === userDT &&
          quota.Velmo_fld_estado__c === 'Activo',
      ) ?? new DetalleCupo()
    );
  }
}
