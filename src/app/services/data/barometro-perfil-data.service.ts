import { inject, Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { BarometroPerfil } from '../../models/segmentation';
import { ApexService } from '../org/apex.service';
import { BarometroPreguntasDataService } from './barometro-preguntas-data.service';
import { RecordStore } from './record-store';

/**
 * In-memory store of the results of the barometer, a questionnaire that determines the profile of a point of
 * sale. Each combination of answers leads to a profile, such as "MIXTO".
 */
@Injectable({ providedIn: 'root' })
export class BarometroPerfilDataService extends RecordStore<BarometroPerfil> {
  readonly apiName = 'Velmo_obj_barometroCanalVelmo__c';
  protected readonly type = BarometroPerfil;

  readonly setSegmentador = this.set;
  readonly getSegmentador = this.list;

  private readonly apex = inject(ApexService);
  private readonly questions = inject(BarometroPreguntasDataService);

  /**
   * Stores the results, and also starts the download of the barometer's questions, without waiting for it. If
   * that download fails, it is repeated when the user opens the barometer.
   */
  override set(rows: Row[]): void {
    super.set(rows);
    void this.loadQuestions().catch((error: unknown) => {
      console.error('error en la peticion de meta data', error);
      this.downloads.noteFailure('barometroPerfil', () => this.loadQuestions());
    });
  }

  getSegmento(...respuestas: [string, string, string, string]): BarometroPerfil | undefined {
    return this.list().find(
      (row) =>
        row.Velmo_fld_pregunta1__c === respuestas[0] &&
        row.Velmo_fld_pregunta2__c === respuestas[1] &&
        row.Velmo_fld_pregunta3__c === respuestas[2] &&
        row.Velmo_fld_pregunta4__c === respuestas[3],
    );
  }

  private async loadQuestions(): Promise<void> {
    const rows = await this.apex.verTodo(
      'Select Velmo_fld_pregunta__c, Velmo_fld_valorPregunta__c from Velmo_cmt_barometroVelmo__mdt LIMIT 10000',
    );
    if (rows.length) this.questions.setSegmentador(rows);
  }
}
