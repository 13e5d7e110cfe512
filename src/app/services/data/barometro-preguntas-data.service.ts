import { Injectable } from '@angular/core';
import { RowStore } from './row-store';

/** The texts of the barometer's questions. */
@Injectable({ providedIn: 'root' })
export class BarometroPreguntasDataService extends RowStore {
  readonly setSegmentador = this.set;
  readonly getSegmentador = this.list;
}
