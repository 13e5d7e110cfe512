import { Injectable } from '@angular/core';
import { DetallePuntosDia } from '../../models/meeting';
import { RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class DetallePuntosDiaService extends RecordStore<DetallePuntosDia> {
  readonly apiName = 'Detalle_Punto_del_dia_propuesto__c';
  protected readonly type = DetallePuntosDia;

  readonly setDetallePuntosDia = this.set;
  readonly getDetallePuntosDia = this.list;
}
