import { Injectable } from '@angular/core';
import { Descuento } from '../../models/discount';
import { RecordStore } from '../data/record-store';

/** Discounts of the Lumaro programme, from which commercial policies are created. */
@Injectable({ providedIn: 'root' })
export class DescuentosService extends RecordStore<Descuento> {
  readonly apiName = 'Lum_obj_descuento__c';
  protected readonly type = Descuento;

  readonly setDescuentos = this.set;

  /** Returns the discounts from which no commercial policy was created yet. */
  getDescuentos(): Descuento[] {
    return this.list().filter((discount) => !discount.Lum_fld_PoliticaCreada__c);
  }
}
