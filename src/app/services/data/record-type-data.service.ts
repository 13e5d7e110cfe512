import { Injectable } from '@angular/core';
import { RecordType } from '../../models/organisation';
import type { Row } from '../../models/record';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class RecordTypeDataService extends RecordStore<RecordType> {
  constructor() {
    super(RecordType, 'RecordType');
  }

  setRecordTypes(rows: Row[]): void {
    this.set(rows);
  }

  getRecordTypes(): RecordType[] {
    return this.list();
  }

  getRecordTypeById(id: string): RecordType | undefined {
    return this.by('Id', id).find(isAlive);
  }

  /** The same developer name can belong to several objects. */
  getRecordTypeByDeveloperName(devName: string, objectName: string): RecordType | undefined {
    return this.by('DeveloperName', devName).find(
      (type) => isAlive(type) && type.SobjectType === objectName,
    );
  }
}
