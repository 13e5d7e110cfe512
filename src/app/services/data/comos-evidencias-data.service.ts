import { Injectable } from '@angular/core';
import { ComosEvidenciasWrite, type ComosEvidenciasRead } from '../../models/visit-outcome';
import { VisitRecordStore } from './visit-record-store';

/**
 * In-memory store of the user's answers to questions about a colleague whom they have accompanied on a visit.
 */
@Injectable({ providedIn: 'root' })
export class ComosEvidenciasDataService extends VisitRecordStore<ComosEvidenciasWrite> {
  readonly apiName = 'Formulario_Salida_Acompanamiento__c';
  protected readonly type = ComosEvidenciasWrite;
  protected readonly label = 'Como y Evidencia';

  readonly getComosEvidenciasWriteByEventId = this.ofVisit;
  readonly createComoEvidenciaWriteObject = this.create;

  /** Returns an empty list, because the questions about the accompanied colleague are not downloaded. */
  getComosEvidenciasRead(): ComosEvidenciasRead[] {
    return [];
  }
}
