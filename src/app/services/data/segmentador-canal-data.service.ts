import { Injectable } from '@angular/core';
import { SegmentadorCanal } from '../../models/segmentation';
import { RecordStore } from './record-store';

/**
 * In-memory store of the channel segmenter: questions and answers that determine the channel of a point of
 * sale.
 */
@Injectable({ providedIn: 'root' })
export class SegmentadorCanalDataService extends RecordStore<SegmentadorCanal> {
  readonly apiName = 'Velmo_obj_segmentadorCanal__c';
  protected readonly type = SegmentadorCanal;

  readonly setSegmentadorCanal = this.set;
}
