import { Injectable } from '@angular/core';
import { User } from '../../models/organisation';
import type { Row } from '../../models/record';
import { RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class UserDataService extends RecordStore<User> {
  /** The signed-in user's id. */
  userId = '';

  constructor() {
    super(User, 'User');
  }

  setUsers(rows: Row[]): void {
    this.set(rows);
  }

  getUsers(): User[] {
    return this.list();
  }

  getMyUser(): User | undefined {
    return this.find(this.userId);
  }
}
