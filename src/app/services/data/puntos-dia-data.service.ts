import { Injectable } from '@angular/core';
import { PuntosDia } from '../../models/meeting';
import { VisitRecordStore } from './visit-record-store';

@Injectable({ providedIn: 'root' })
export class PuntosDiaDataService extends VisitRecordStore<PuntosDia> {
  readonly apiName = 'Punto_del_dia_propuesto_visita__c';
  protected readonly type = PuntosDia;
  protected readonly label = 'Punto del día propuesto';

  readonly setPuntosDia = this.set;
  readonly getPuntosDia = this.list;
  readonly getPuntosDiaByEvent = this.ofVisit;
  readonly createPuntoDiaObject = this.create;
}
