import { inject, Injectable } from '@angular/core';
import { Profile } from '../../models/organisation';
import type { Row } from '../../models/record';
import { isAlive, RecordStore } from './record-store';
import { UserDataService } from './user-data.service';

@Injectable({ providedIn: 'root' })
export class ProfileDataService extends RecordStore<Profile> {
  /** Name of the signed-in user's profile, such as "GCA". */
  myProfile = '';

  private readonly users = inject(UserDataService);

  constructor() {
    super(Profile, 'Profile');
  }

  setProfiles(rows: Row[]): void {
    this.set(rows);
  }

  getProfileById(id: string): Profile | undefined {
    return this.by('Id', id).find(isAlive);
  }

  getMyProfile(): Profile | undefined {
    const user = this.users.getMyUser();
    return user && this.getProfileById(user.ProfileId);
  }

  override clear(): void {
    super.clear();
    this.myProfile = '';
  }
}
