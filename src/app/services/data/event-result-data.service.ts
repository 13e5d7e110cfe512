import { Injectable } from '@angular/core';
import { EventResult } from '../../models/visit-outcome';
import { VisitRecordStore } from './visit-record-store';

@Injectable({ providedIn: 'root' })
export class EventResultDataService extends VisitRecordStore<EventResult> {
  readonly apiName = 'Resultado_visita__c';
  protected readonly type = EventResult;
  protected readonly label = 'Resultado de Visita';

  readonly setEventsResults = this.set;
  readonly getEventResults = this.ofVisit;
  readonly getEventResultById = this.find;
  readonly createEventResultObject = this.create;
}
