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
   * Returns the record type with this developer name. The name of the object is needed too, because several
   * objects can have record types with the same developer name.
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
