import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RecordType } from '../../../../models/organisation';
import { EventDataService } from '../../../../services/data/event-data.service';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../../services/data/record-type-data.service';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { ItemInputComponent } from '../../../basics/inputs/item-input.component';
import { plannableTypes } from '../activity-kinds';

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

  protected readonly visitTypesFiltered = computed(() =>
    plannableTypes(
      this.recordTypes.getRecordTypesByObject(this.events.apiName),
      this.profiles.myProfile,
      this.fromAccount(),
    ),
  );
}
