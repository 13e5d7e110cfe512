import { Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { Segmentacion } from '../../models/segmentation';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class SegmentacionDataService extends RecordStore<Segmentacion> {
  constructor() {
    super(Segmentacion, 'KX_obj_segmentacion__c');
  }

  setSegmentaciones(rows: Row[]): void {
    this.set(rows);
  }

  /** An account without a segmentation has an empty one. */
  getSegmentacionByPdv(id: string): Segmentacion {
    return this.by('KX_fld_pdv__c', id).find(isAlive) ?? new Segmentacion();
  }
}
