import { Injectable } from '@angular/core';
import { RowStore } from './row-store';

/** Store of the questions in the barometer, which finds the profile of a point of sale. */
@Injectable({ providedIn: 'root' })
export class BarometroPreguntasDataService extends RowStore {
  readonly setSegmentador = this.set;
  readonly getSegmentador = this.list;
}
