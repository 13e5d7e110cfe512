import { inject, Injectable } from '@angular/core';
import { syncDownDetallesCupo } from '../../constants/downloads';
import { DetalleCupo } from '../../models/trade-marketing';
import { soqlText } from '../utils/soql-text';
import { isAlive, RecordStore } from './record-store';
import { UserDataService } from './user-data.service';

/** In-memory store of the quotas: how much material of each promotional sheet a user may request. */
@Injectable({ providedIn: 'root' })
export class DetalleCupoDataService extends RecordStore<DetalleCupo> {
  readonly apiName = 'Velmo_obj_detalleCupo__c';
  protected readonly type = DetalleCupo;

  readonly setDetallesCupo = this.set;
  readonly getDetallesCupo = this.list;

  private readonly users = inject(UserDataService);

  /** Refreshes the signed-in user's quotas. Keeps the current quotas if the request fails or returns none. */
  refresh(): Promise<void> {
    const ownCondition = ` where Velmo_fld_usuario__c = ${soqlText(this.users.userId)} LIMIT`;
    return this.refreshRecords(
      'detallesCupo',
      syncDownDetallesCupo.target.query.replace(' LIMIT', () => ownCondition),
      false,
    );
  }

  /** Returns the user's active quota for a promotional sheet, or an empty quota if there is none. */
  getDetalleCupoByUserAndFicha(idUser: string, idFicha: string, userDT: string): DetalleCupo {
    return (
      this.findBy('Velmo_fld_fichaPromocional__c', idFicha).find(
        (quota) =>
          isAlive(quota) &&
          quota.Velmo_fld_usuario__c === idUser &&
          quota.Velmo_fld_DT__c === userDT &&
          quota.Velmo_fld_estado__c === 'Activo',
      ) ?? new DetalleCupo()
    );
  }
}
