import { Injectable } from '@angular/core';
import { PuntosDia } from '../../models/meeting';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class PuntosDiaDataService extends RecordStore<PuntosDia> {
  readonly apiName = 'Punto_del_dia_propuesto_visita__c';
  protected readonly type = PuntosDia;

  readonly setPuntosDia = this.set;
  readonly getPuntosDia = this.list;
  readonly createPuntoDiaObject = this.create;
  readonly addPuntoDia = this.add;
  readonly modifyPuntoDia = this.modify;

  getPuntosDiaByEvent(eventId: string): PuntosDia[] {
    return this.by('Name', eventId).filter(isAlive);
  }
}
