import { Injectable } from '@angular/core';
import { SegmentadorCanal } from '../../models/segmentation';
import { isAlive, RecordStore } from './record-store';

/** The questions and answers that lead to a channel. */
@Injectable({ providedIn: 'root' })
export class SegmentadorCanalDataService extends RecordStore<SegmentadorCanal> {
  readonly apiName = 'Velmo_obj_segmentadorCanal__c';
  protected readonly type = SegmentadorCanal;

  readonly setSegmentadorCanal = this.set;

  /** What follows a question or an answer; the first questions follow nothing. */
  obtenerSegmentadorPorParentId(parentId: string): SegmentadorCanal[] {
    return this.list().filter((node) => node.Velmo_fld_parentId__c === parentId);
  }

  obtenerSegmentadorPorId(id: string): SegmentadorCanal[] {
    return this.by('Id', id).filter(isAlive);
  }
}
