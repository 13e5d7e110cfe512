import { Injectable } from '@angular/core';
import { ComosEvidenciasWrite, type ComosEvidenciasRead } from '../../models/visit-outcome';
import { VisitRecordStore } from './visit-record-store';

/** The answers that accompanied visits gave to the questions of their form. */
@Injectable({ providedIn: 'root' })
export class ComosEvidenciasDataService extends VisitRecordStore<ComosEvidenciasWrite> {
  readonly apiName = 'Formulario_Salida_Acompanamiento__c';
  protected readonly type = ComosEvidenciasWrite;
  protected readonly label = 'Como y Evidencia';

  readonly getComosEvidenciasWriteByEventId = this.ofVisit;
  readonly createComoEvidenciaWriteObject = this.create;

  /** No download brings questions. */
  getComosEvidenciasRead(): ComosEvidenciasRead[] {
    return [];
  }
}
