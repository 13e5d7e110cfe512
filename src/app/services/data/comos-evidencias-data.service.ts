import { Injectable } from '@angular/core';
import { ComosEvidenciasWrite, type ComosEvidenciasRead } from '../../models/visit-outcome';
import { VisitRecordStore } from './visit-record-store';

/** Store of the answers to the form on accompanied visits. */
@Injectable({ providedIn: 'root' })
export class ComosEvidenciasDataService extends VisitRecordStore<ComosEvidenciasWrite> {
  readonly apiName = 'Formulario_Salida_Acompanamiento__c';
  protected readonly type = ComosEvidenciasWrite;
  protected readonly label = 'Como y Evidencia';

  readonly getComosEvidenciasWriteByEventId = this.ofVisit;
  readonly createComoEvidenciaWriteObject = this.create;

  /** Returns an empty list, because no download contains the questions. */
  getComosEvidenciasRead(): ComosEvidenciasRead[] {
    return [];
  }
}
