import { Injectable } from '@angular/core';
import { Version } from '../../models/organisation';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class VersionDataService extends RecordStore<Version> {
  readonly apiName = 'Velmo_obj_version__c';
  protected readonly type = Version;

  readonly setVersions = this.set;
  /** Returns all versions of the application, although the name of the function sounds like a single one. */
  readonly getVersion = this.list;

  getVersionActive(): Version[] {
    return this.list().filter((version) => version.Velmo_fld_activa__c);
  }

  /** Whether this version of the application may still be used. */
  isVersionDisponible(numVersion: string): boolean {
    const version = this.findBy('Velmo_fld_version__c', numVersion).find(isAlive);
    return version?.Velmo_fld_disponible__c === true;
  }
}
