import { inject, Injectable } from '@angular/core';
import { developerNames } from '../../constants/codes';
import { Profile } from '../../models/organisation';
import { RecordStore } from './record-store';
import { UserDataService } from './user-data.service';

const profiles = developerNames.profile;

@Injectable({ providedIn: 'root' })
export class ProfileDataService extends RecordStore<Profile> {
  readonly apiName = 'Profile';
  protected readonly type = Profile;

  /** Name of the signed-in user's profile, such as "GCA". */
  myProfile = '';

  readonly setProfiles = this.set;
  readonly getProfiles = this.list;
  readonly getProfileById = this.findAlive;

  private readonly users = inject(UserDataService);

  getMyProfile(): Profile | undefined {
    const user = this.users.getMyUser();
    return user && this.getProfileById(user.ProfileId);
  }

  /** Whether the user is a sales manager. */
  get isGCA(): boolean {
    return this.myProfile === profiles.GCA;
  }

  get isGCC(): boolean {
    return this.myProfile === profiles.GCC;
  }

  /** Whether the user is a promoter. */
  get isPro(): boolean {
    return this.myProfile === profiles.PRO_QVR;
  }

  override clear(): void {
    super.clear();
    this.myProfile = '';
  }
}
