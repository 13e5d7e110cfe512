import { inject, Injectable } from '@angular/core';
import { SeguimientoPlan } from '../../models/action-plan';
import type { SincroRecord } from '../../models/pending-change';
import { AccountActionPlansService } from './account-action-plans.service';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class SeguimientoPlanAccionesService extends RecordStore<SeguimientoPlan> {
  readonly apiName = 'Seguimiento__c';
  protected readonly type = SeguimientoPlan;

  private readonly plans = inject(AccountActionPlansService);

  readonly setSeguimientoEnPlanes = this.set;
  readonly getPlanesSeguimiento = this.list;
  readonly getSeguimientoByHisId = this.findAlive;

  getSeguimientosById(planId: string): SeguimientoPlan[] {
    return this.findBy('Plan_de_Accion__c', planId).filter(isAlive);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Seguimiento', ({ Plan_de_Accion__c = '' }) =>
      this.plans.nameOf(Plan_de_Accion__c),
    );
  }
}
