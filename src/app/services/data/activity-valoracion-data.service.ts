import { Injectable } from '@angular/core';
import { ValoracionVisita } from '../../models/visit-outcome';
import { VisitRecordStore } from './visit-record-store';

@Injectable({ providedIn: 'root' })
export class ActivityValoracionDataService extends VisitRecordStore<ValoracionVisita> {
  readonly apiName = 'Valoracion_visita__c';
  protected readonly type = ValoracionVisita;
  protected readonly label = 'Valoración de Visita';

  readonly setValoraciones = this.set;
  readonly getValoracionesByEventId = this.ofVisit;
  readonly getValoracionById = this.find;
  readonly createValoracionObject = this.create;
}
