import { Injectable } from '@angular/core';
import { RecordType } from '../../models/organisation';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class RecordTypeDataService extends RecordStore<RecordType> {
  readonly apiName = 'RecordType';
  protected readonly type = RecordType;

  readonly setRecordTypes = this.set;
  readonly getRecordTypes = this.list;
  readonly getRecordTypeById = this.findAlive;

  getRecordTypeDeveloperName(id: string): string {
    return this.getRecordTypeById(id)?.DeveloperName ?? '';
  }

  /**
   * Returns a record type by its developer name, which is its fixed name in the org, such as "KX_rt_pdv".
   * Record types of different objects can have the same developer name, so the name of the object is needed
   * too.
   */
  getRecordTypeByDeveloperName(devName: string, objectName: string): RecordType | undefined {
    return this.findBy('DeveloperName', devName).find(
      (type) => isAlive(type) && type.SobjectType === objectName,
    );
  }

  getRecordTypesByObject(objectName: string): RecordType[] {
    return [...this.findBy('SobjectType', objectName)];
  }
}
