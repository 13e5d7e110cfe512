import { Injectable } from '@angular/core';
import { RowStore } from './row-store';

/** In-memory store of the picklist values that the screens hide. */
@Injectable({ providedIn: 'root' })
export class OcultarPicklistValueService extends RowStore {
  readonly setHidePicklistValues = this.set;
  readonly getHidePicklistValues = this.where;
}
