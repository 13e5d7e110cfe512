import { Injectable } from '@angular/core';
import { Preventa } from '../../models/meeting';
import { RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class PreventaDataService extends RecordStore<Preventa> {
  readonly apiName = 'KX_obj_preventa__c';
  protected readonly type = Preventa;

  readonly setPreventas = this.set;
  readonly getPreventas = this.list;
}
