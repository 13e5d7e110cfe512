import { Injectable } from '@angular/core';
import { PuntosEspecificos } from '../../models/meeting';
import { VisitRecordStore } from './visit-record-store';

@Injectable({ providedIn: 'root' })
export class PuntosEspecificosDataService extends VisitRecordStore<PuntosEspecificos> {
  readonly apiName = 'Punto_reunion_especifico_visita__c';
  protected readonly type = PuntosEspecificos;
  protected readonly label = 'Punto específico';

  readonly setPuntosEspecificos = this.set;
  readonly getPuntosEspecificos = this.list;
  readonly getPuntoEspecificoById = this.find;
  readonly getPuntosEspecificosByEvent = this.ofVisit;
  readonly createPuntoEspecificoObject = this.create;
}
