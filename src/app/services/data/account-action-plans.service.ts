import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { syncDownPlanDeAcciones } from '../../constants/downloads';
import { ActionPlan } from '../../models/action-plan';
import type { SincroRecord } from '../../models/pending-change';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

/** In-memory store of the action plans agreed with distributors. */
@Injectable({ providedIn: 'root' })
export class AccountActionPlansService extends RecordStore<ActionPlan> {
  readonly apiName = 'Velmo_obj_planDeAccion__c';
  protected readonly type = ActionPlan;

  readonly setPlanesDeAccion = this.set;
  readonly getPlanesDeAccion = this.list;
  readonly getPlanDeAccionByHisId = this.find;

  /**
   * True when a refresh of the plans has started, because one of them was saved. The list of plans on the
   * screen then renews its selection, and sets the value back to false.
   */
  readonly updatePlans = new BehaviorSubject(false);

  private readonly accounts = inject(AccountDataService);

  getPlanesDeAccionById(distributorId: string): ActionPlan[] {
    return this.findBy('Velmo_fld_distribuidor__c', distributorId).filter(isAlive);
  }

  /** Refreshes all plans. If the request fails, rejects and keeps the current plans. */
  async getPlansFromSf(): Promise<void> {
    // Don't wait for the response, because the user can already select plans in the list until it arrives.
    this.updatePlans.next(true);
    await this.refreshRecords('planDeAcciones', syncDownPlanDeAcciones.target.query);
  }

  /** Returns the plan's description or, if it has none, the distributor's name. */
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
