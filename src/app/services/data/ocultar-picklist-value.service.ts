import { Injectable } from '@angular/core';
import { RowStore } from './row-store';

/** Picklist values that the screens leave out. */
@Injectable({ providedIn: 'root' })
export class OcultarPicklistValueService extends RowStore {
  readonly setHidePicklistValues = this.set;
  readonly getHidePicklistValues = this.where;
}
