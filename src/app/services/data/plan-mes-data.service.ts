import { Injectable } from '@angular/core';
import { PlanMes } from '../../models/meeting';
import { VisitRecordStore } from './visit-record-store';

@Injectable({ providedIn: 'root' })
export class PlanMesDataService extends VisitRecordStore<PlanMes> {
  readonly apiName = 'Plan_operativo_del_mes_visita__c';
  protected readonly type = PlanMes;
  protected readonly label = 'Plan operativo del mes';

  readonly setPlanesMes = this.set;
  readonly getPlanesMes = this.list;
  readonly getPlanesMesById = this.find;
  readonly getPlanMesByEvent = this.ofVisit;
  readonly createPlanMesObject = this.create;
}
