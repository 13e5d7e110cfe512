import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { syncDownPlanDeAcciones } from '../../constants/downloads';
import { ActionPlan } from '../../models/action-plan';
import type { SincroRecord } from '../../models/pending-change';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

/** The plans agreed with distributors. */
@Injectable({ providedIn: 'root' })
export class AccountActionPlansService extends RecordStore<ActionPlan> {
  readonly apiName = 'Velmo_obj_planDeAccion__c';
  protected readonly type = ActionPlan;

  readonly setPlanesDeAccion = this.set;
  readonly getPlanesDeAccion = this.list;
  readonly getPlanDeAccionByHisId = this.find;

  /** True once the plans were read again, until a list of plans has taken notice. */
  readonly updatePlans = new BehaviorSubject(false);

  private readonly accounts = inject(AccountDataService);

  getPlanesDeAccionById(distributorId: string): ActionPlan[] {
    return this.by('Velmo_fld_distribuidor__c', distributorId).filter(isAlive);
  }

  /** Reads all plans again. A request that fails, fails here and leaves the plans as they were. */
  async getPlansFromSf(): Promise<void> {
    await this.reread('planDeAcciones', syncDownPlanDeAcciones.target.query);
    this.updatePlans.next(true);
  }

  /** One without a description is known by the distributor. */
  titleOf({ Velmo_fld_descripcion__c, Velmo_fld_distribuidor__c = '' }: ActionPlan): string {
    return Velmo_fld_descripcion__c || this.accounts.getAccountName(Velmo_fld_distribuidor__c);
  }

  nameOf(id: string): string {
    const plan = this.find(id);
    return plan ? this.titleOf(plan) : '';
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Plan de acción', (plan) => this.titleOf(plan));
  }
}
