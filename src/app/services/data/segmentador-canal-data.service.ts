import { Injectable } from '@angular/core';
import { SegmentadorCanal } from '../../models/segmentation';
import { RecordStore } from './record-store';

/** Store of the questions and answers that lead to a point of sale's channel. */
@Injectable({ providedIn: 'root' })
export class SegmentadorCanalDataService extends RecordStore<SegmentadorCanal> {
  readonly apiName = 'Velmo_obj_segmentadorCanal__c';
  protected readonly type = SegmentadorCanal;

  readonly setSegmentadorCanal = this.set;
}
