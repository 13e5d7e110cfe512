import { Injectable } from '@angular/core';
import { UserRole } from '../../models/organisation';
import { RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class UserRoleDataService extends RecordStore<UserRole> {
  readonly apiName = 'UserRole';
  protected readonly type = UserRole;

  readonly setUserRoles = this.set;
  readonly getUserRoles = this.list;
  readonly getUserRoleById = this.findAlive;

  /**
   * Returns the roles directly below a role in the company's hierarchy or, for an empty ID, the highest
   * roles.
   */
  getChildUserRoles(parentId: string): UserRole[] {
    return this.list().filter(({ ParentRoleId }) => ParentRoleId === parentId);
  }
}
