import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { activityKindOf } from '../../../../constants/activity-kinds';
import { developerNames } from '../../../../constants/codes';
import type { RecordType } from '../../../../models/organisation';
import { EventDataService } from '../../../../services/data/event-data.service';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../../services/data/record-type-data.service';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { ItemInputComponent } from '../../../basics/inputs/item-input.component';

/** Wizard step for choosing the type of activity, from the types that the user can plan. */
@Component({
  selector: 'page-select-activity',
  templateUrl: 'select-activity.page.html',
  styleUrl: '../../../basics/dialog/step.css',
  imports: [DialogComponent, ItemInputComponent, TranslatePipe],
})
export class SelectActivityPage {
  /** Whether the account of the activity has already been chosen. */
  readonly fromAccount = input(false);
  readonly typeSelected = output<RecordType>();
  readonly closed = output<void>();

  private readonly events = inject(EventDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly recordTypes = inject(RecordTypeDataService);

  /**
   * Types of activities that the user can plan. If an account was already chosen, it is a distributor, so
   * only activities with distributors are offered.
   */
  protected readonly visitTypesFiltered = computed(() =>
    this.recordTypes.getRecordTypesByObject(this.events.apiName).filter(({ DeveloperName }) => {
      const { plannedBy, party } = activityKindOf(DeveloperName);
      return (
        plannedBy.includes(this.profiles.myProfile) &&
        (!this.fromAccount() || party?.list === developerNames.account.Distribuidor)
      );
    }),
  );
}
