import type { TradeCondition } from '../../../../models/trade-condition';

const unknownDay = '1970-01-01';

/**
 * Returns pack, brand and material. These are texts in a competitor's condition,
 * and picklist values in others.
 */
const productOf = (condition: TradeCondition) =>
  condition.Tipo__c === 'Competencia'
    ? [
        condition.Tipo_de_Envase_Texto__c,
        condition.Marca_Texto__c,
        condition.Material_Descripcion_Texto__c,
      ]
    : [condition.Tipo_de_Envase__c, condition.Marca__c, condition.Material_Descripcion__c];

function isEquivalent(one: TradeCondition, other: TradeCondition): boolean {
  const product = productOf(other);
  return (
    one.Id !== other.Id &&
    one.Tipo__c === other.Tipo__c &&
    productOf(one).every((text, index) => text === product[index])
  );
}

/** Whether no equivalent condition overlaps with the period, including its first and last day. */
export const isTradeConditionValid = (condition: TradeCondition, others: TradeCondition[]) =>
  !others.some(
    (other) =>
      isEquivalent(condition, other) &&
      (condition.Fecha_inicio__c || unknownDay) <= (other.Fecha_fin__c || unknownDay) &&
      (condition.Fecha_fin__c || unknownDay) >= (other.Fecha_inicio__c || unknownDay),
  );

/** Returns the end date after the start date has changed. It is empty if it would be before the start. */
export const validEndDate = (start: string | null, end: string | null) =>
  (end ?? '') < (start ?? '') ? '' : end;
