import { Injectable } from '@angular/core';
import { Surtido } from '../../models/segmentation';
import { RecordStore } from './record-store';

/**
 * In-memory store of the products in assortments. It stays empty, because these products are not downloaded
 * at the sign-in.
 */
@Injectable({ providedIn: 'root' })
export class SurtidoDataService extends RecordStore<Surtido> {
  readonly apiName = 'Velmo_obj_surtidos__c';
  protected readonly type = Surtido;

  readonly setSurtido = this.set;
  readonly getSurtido = this.list;
  readonly getSurtidoById = this.find;
}
