import { Injectable } from '@angular/core';
import type { ActionPlan } from '../../models/action-plan';
import { copyOf } from '../../models/record';
import { Begun } from '../../services/begun';
import { updatedFields } from './plan-fields';

/** Plans as the user is writing them. Whoever leaves without being asked, as by the menu, finds his texts again. */
@Injectable({ providedIn: 'root' })
export class BegunPlansService extends Begun<ActionPlan> {
  /** A copy of a stored plan for the screen. It may have been mailed since the user began to write. */
  edited(stored: ActionPlan): ActionPlan {
    const { Velmo_fld_email__c, Velmo_fld_estadodeenvio__c, Velmo_fld_fechaultimoenvio__c } =
      stored;
    return Object.assign(
      this.of(stored.Id!, () => copyOf(stored)),
      { Velmo_fld_email__c, Velmo_fld_estadodeenvio__c, Velmo_fld_fechaultimoenvio__c },
    );
  }

  /** What was only read comes from the store the next time. */
  endUnchanged(stored: ActionPlan): void {
    const edited = this.edited(stored);
    const isChanged = Object.entries(updatedFields(stored)).some(
      ([name, value]) => value !== edited[name as keyof ActionPlan],
    );
    if (!isChanged) this.end(stored.Id!);
  }
}
