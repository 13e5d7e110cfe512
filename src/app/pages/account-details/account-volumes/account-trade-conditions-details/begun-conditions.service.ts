import { Injectable } from '@angular/core';
import type { TradeCondition } from '../../../../models/trade-condition';
import { Begun } from '../../../../services/begun';
import { changesOf, formOf } from './condition-changes';

/** A condition in the form, and how it was when the user began to write. */
interface Form {
  condition: TradeCondition;
  before: TradeCondition;
}

/** Conditions as the user is writing them. Whoever looks at something else finds his texts again. */
@Injectable({ providedIn: 'root' })
export class BegunConditionsService extends Begun<Form> {
  /** Asked before the user signs out. */
  hasTyped(): boolean {
    return [...this.records.values()].some(isWritten);
  }

  formOf(key: string, condition: TradeCondition): Form {
    return this.of(key, () => ({ condition: formOf(condition), before: formOf(condition) }));
  }

  /** What was only read comes from the store the next time. */
  endUnchanged(key: string): void {
    const form = this.records.get(key);
    if (form && !isWritten(form)) this.end(key);
  }
}

const isWritten = ({ condition, before }: Form) =>
  !!Object.keys(changesOf(condition, before)).length;
