import { Injectable } from '@angular/core';
import { Begun } from '../../../../services/begun';
import type { ConditionForm } from './condition-form';

/** Conditions as the user is writing them. Whoever looks at something else finds his texts again. */
@Injectable({ providedIn: 'root' })
export class BegunConditionsService extends Begun<ConditionForm> {
  /** Asked before the user signs out. */
  hasTyped(): boolean {
    return [...this.records.values()].some((form) => form.isWritten());
  }

  /** What was only read comes from the store the next time. */
  endUnchanged(key: string): void {
    if (!this.records.get(key)?.isWritten()) this.end(key);
  }
}
