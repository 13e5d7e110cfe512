import { Injectable } from '@angular/core';
import { RowStore } from './row-store';

/**
 * In-memory store of the questions in the barometer, a questionnaire that determines the profile of a point
 * of sale.
 */
@Injectable({ providedIn: 'root' })
export class BarometroPreguntasDataService extends RowStore {
  readonly setSegmentador = this.set;
  readonly getSegmentador = this.list;
}
