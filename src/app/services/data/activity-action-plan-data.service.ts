import { Injectable } from '@angular/core';
import { ActionPlanVisit } from '../../models/visit-outcome';
import { VisitRecordStore } from './visit-record-store';

@Injectable({ providedIn: 'root' })
export class ActivityActionPlanDataService extends VisitRecordStore<ActionPlanVisit> {
  readonly apiName = 'Plan_de_accion_visita__c';
  protected readonly type = ActionPlanVisit;
  protected readonly label = 'Plan de Acción de Visita';

  readonly setActionPlansVisit = this.set;
}
