import { computed, inject, Injectable } from '@angular/core';
import { User } from '../../models/organisation';
import { shortId } from '../utils/short-id';
import { RecordStore } from './record-store';
import { UserRoleDataService } from './user-role-data.service';

@Injectable({ providedIn: 'root' })
export class UserDataService extends RecordStore<User> {
  readonly apiName = 'User';
  protected readonly type = User;

  /** ID of the signed-in user. */
  userId = '';

  readonly setUsers = this.set;
  readonly getUsers = this.list;
  readonly getUserById = this.findAlive;

  private readonly roles = inject(UserRoleDataService);
  /** Names of all users, by the short form of their IDs. */
  private readonly names = computed(
    () => new Map(this.list().map(({ Id, Name }) => [shortId(Id), Name])),
  );

  getMyUser(): User | undefined {
    return this.find(this.userId);
  }

  /** Returns the name of the user with this ID, which can have the short form, or an empty text. */
  getOwnerName(gestorId: string): string {
    return this.names().get(shortId(gestorId)) ?? '';
  }

  /** Returns the users whose role is directly below the signed-in user's role. */
  getChildUsers(): User[] {
    const user = this.getMyUser();
    if (!user) return [];
    return this.roles
      .getChildUserRoles(user.UserRoleId)
      .flatMap(({ Id }) => this.findBy('UserRoleId', Id));
  }

  /** Returns the names of users, each followed by "; ". `users` has their IDs, separated by ";". */
  getNameUserFormated(users = ''): string {
    return users
      .split(';')
      .map((id) => this.getOwnerName(id))
      .filter(Boolean)
      .map((name) => `${name}; `)
      .join('');
  }
}
