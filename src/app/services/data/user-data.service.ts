import { inject, Injectable } from '@angular/core';
import { User } from '../../models/organisation';
import { RecordStore } from './record-store';
import { UserRoleDataService } from './user-role-data.service';

@Injectable({ providedIn: 'root' })
export class UserDataService extends RecordStore<User> {
  readonly apiName = 'User';
  protected readonly type = User;

  /** The signed-in user's id. */
  userId = '';

  readonly setUsers = this.set;
  readonly getUsers = this.list;
  readonly getUserById = this.findAlive;

  private readonly roles = inject(UserRoleDataService);

  getMyUser(): User | undefined {
    return this.find(this.userId);
  }

  getOwnerName(gestorId: string): string {
    return this.getUserById(gestorId)?.Name ?? '';
  }

  /** The users whose role lies directly below that of the signed-in user. */
  getChildUsers(): User[] {
    const user = this.getMyUser();
    if (!user) return [];
    return this.roles
      .getChildUserRoles(user.UserRoleId)
      .flatMap(({ Id }) => this.by('UserRoleId', Id));
  }

  /** The names of the users whose ids are joined by ";", each followed by "; ". */
  getNameUserFormated(users = ''): string {
    return users
      .split(';')
      .map((id) => this.getUserById(id))
      .map((user) => (user ? `${user.Name}; ` : ''))
      .join('');
  }
}
