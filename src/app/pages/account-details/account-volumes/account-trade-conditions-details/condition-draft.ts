import { copyOf, originalOf, refreshCopy } from '../../../../models/record';
import { TradeCondition } from '../../../../models/trade-condition';

/**
 * Fields of a trade condition that the user can't edit. All except the ID are set when the condition is
 * emailed.
 */
const readOnlyFields: (keyof TradeCondition)[] = [
  'Id',
  'Cc__c',
  'Estado_envio__c',
  'Fecha_ultimo_envio__c',
  'Velmo_fld_cantidad_de_envio__c',
  'Velmo_fld_id_de_envio__c',
];
const editableFields = TradeCondition.fieldNames.filter((name) => !readOnlyFields.includes(name));

/** Unsaved input for a new or existing trade condition. */
export class ConditionDraft {
  readonly condition: TradeCondition;

  constructor(stored: TradeCondition) {
    this.condition = copyOf(withoutZeros(stored));
  }

  /** Updates the fields that the user has not changed, after the stored condition was refreshed. */
  refresh(stored: TradeCondition): void {
    refreshCopy(this.condition, withoutZeros(stored));
  }

  fields(): Partial<TradeCondition> {
    return Object.fromEntries(editableFields.map((name) => [name, this.condition[name]]));
  }

  /** Whether the user has changed a field. Null and an empty text count as equal. */
  hasChanges(): boolean {
    const original = originalOf(this.condition)!;
    return editableFields.some((name) => (this.condition[name] ?? '') !== (original[name] ?? ''));
  }
}

/** Replaces amounts of 0 with null, so that their input fields are empty. */
function withoutZeros(condition: TradeCondition): TradeCondition {
  const entries = Object.entries(condition).map(([name, value]) => [
    name,
    value === 0 ? null : value,
  ]);
  return Object.assign(new TradeCondition(), Object.fromEntries(entries));
}
