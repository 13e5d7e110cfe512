import { Injectable } from '@angular/core';
import { Descuento } from '../../models/discount';
import { RecordStore } from '../data/record-store';

/** The discounts of the Lumaro programme, of which commercial policies are made. */
@Injectable({ providedIn: 'root' })
export class DescuentosService extends RecordStore<Descuento> {
  readonly apiName = 'Lum_obj_descuento__c';
  protected readonly type = Descuento;

  readonly setDescuentos = this.set;

  /** Those without a policy. */
  getDescuentos(): Descuento[] {
    return this.list().filter((discount) => !discount.Lum_fld_PoliticaCreada__c);
  }
}
