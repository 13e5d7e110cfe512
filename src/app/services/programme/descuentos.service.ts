import { Injectable } from '@angular/core';
import { Descuento } from '../../models/discount';
import { RecordStore } from '../data/record-store';

/** In-memory store of the discounts that distributors have given points of sale in the Lumaro programme. */
@Injectable({ providedIn: 'root' })
export class DescuentosService extends RecordStore<Descuento> {
  readonly apiName = 'Lum_obj_descuento__c';
  protected readonly type = Descuento;

  readonly setDescuentos = this.set;

  /** Returns the discounts that were not added to a commercial policy yet. */
  getDescuentos(): Descuento[] {
    return this.list().filter((discount) => !discount.Lum_fld_PoliticaCreada__c);
  }
}
