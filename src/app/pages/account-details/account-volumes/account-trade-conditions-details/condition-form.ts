import { copyOf } from '../../../../models/record';
import { TradeCondition } from '../../../../models/trade-condition';

/** A condition as the user is writing it. */
export class ConditionForm {
  readonly condition: TradeCondition;
  private readonly before: TradeCondition;

  constructor(stored: TradeCondition) {
    this.condition = withoutZeros(stored);
    this.before = withoutZeros(stored);
  }

  /** The fields that the user has changed. What was empty and is empty in another way is no change. */
  changes(): Partial<TradeCondition> {
    const changed = TradeCondition.fieldNames.filter(
      (name) => (this.condition[name] ?? '') !== (this.before[name] ?? ''),
    );
    return Object.fromEntries(changed.map((name) => [name, this.condition[name]]));
  }

  isWritten(): boolean {
    return !!Object.keys(this.changes()).length;
  }
}

/** The form shows no amount of 0. */
function withoutZeros(condition: TradeCondition): TradeCondition {
  const shown = Object.entries(condition).map(([name, value]) => [
    name,
    value === 0 ? null : value,
  ]);
  return Object.assign(copyOf(condition), Object.fromEntries(shown));
}
