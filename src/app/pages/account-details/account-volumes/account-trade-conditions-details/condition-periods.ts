import type { TradeCondition } from '../../../../models/trade-condition';

const unknownDay = '1970-01-01';

/**
 * Returns the product of a trade condition: pack, brand and pack format. These are typed texts in a
 * competitor's condition, and picklist values in a condition of the brewer.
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

/** Whether the condition's period has no day in common with another condition for the same product. */
export const isTradeConditionValid = (condition: TradeCondition, others: TradeCondition[]) =>
  !others.some(
    (other) =>
      isEquivalent(condition, other) &&
      (condition.Fecha_inicio__c || unknownDay) <= (other.Fecha_fin__c || unknownDay) &&
      (condition.Fecha_fin__c || unknownDay) >= (other.Fecha_inicio__c || unknownDay),
  );

/** Returns the end date, or an empty text if it is before the new start date. */
export const validEndDate = (start: string | null, end: string | null) =>
  (end ?? '') < (start ?? '') ? '' : end;
