import { copyOf } from '../../../../models/record';
import { TradeCondition } from '../../../../models/trade-condition';

/** For the form, which shows no amount of 0. */
export function formOf(condition: TradeCondition): TradeCondition {
  const shown = Object.entries(condition).map(([name, value]) => [
    name,
    value === 0 ? null : value,
  ]);
  return Object.assign(copyOf(condition), Object.fromEntries(shown));
}

/** The fields that the user has changed. What was empty and is empty in another way is no change. */
export function changesOf(now: TradeCondition, before: TradeCondition): Partial<TradeCondition> {
  const changed = TradeCondition.fieldNames.filter(
    (name) => (now[name] ?? '') !== (before[name] ?? ''),
  );
  return Object.fromEntries(changed.map((name) => [name, now[name]]));
}
