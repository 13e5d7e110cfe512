import { copyOf, originalOf } from '../../../../models/record';
import { TradeCondition } from '../../../../models/trade-condition';

/** What nobody writes here: a sending marks the conditions that go with it. */
const marks: (keyof TradeCondition)[] = [
  'Id',
  'Cc__c',
  'Estado_envio__c',
  'Fecha_ultimo_envio__c',
  'Velmo_fld_cantidad_de_envio__c',
  'Velmo_fld_id_de_envio__c',
];
const written = TradeCondition.fieldNames.filter((name) => !marks.includes(name));

/** A condition as the user is writing it. */
export class ConditionForm {
  readonly condition: TradeCondition;

  constructor(stored: TradeCondition) {
    this.condition = copyOf(withoutZeros(stored));
  }

  fields(): Partial<TradeCondition> {
    return Object.fromEntries(written.map((name) => [name, this.condition[name]]));
  }

  /** What was empty and is empty in another way is no change. */
  isWritten(): boolean {
    const before = originalOf(this.condition)!;
    return written.some((name) => (this.condition[name] ?? '') !== (before[name] ?? ''));
  }
}

/** The form shows no amount of 0. */
function withoutZeros(condition: TradeCondition): TradeCondition {
  const shown = Object.entries(condition).map(([name, value]) => [
    name,
    value === 0 ? null : value,
  ]);
  return Object.assign(new TradeCondition(), Object.fromEntries(shown));
}
