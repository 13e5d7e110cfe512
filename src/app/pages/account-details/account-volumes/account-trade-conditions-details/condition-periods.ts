import type { TradeCondition } from '../../../../models/trade-condition';

const unknownDay = '1970-01-01';

/** What the condition is about: chosen from lists, or typed where it is a competitor's. */
const subjectOf = (condition: TradeCondition) =>
  condition.Tipo__c === 'Competencia'
    ? [
        condition.Tipo_de_Envase_Texto__c,
        condition.Marca_Texto__c,
        condition.Material_Descripcion_Texto__c,
      ]
    : [condition.Tipo_de_Envase__c, condition.Marca__c, condition.Material_Descripcion__c];

function isEquivalent(one: TradeCondition, other: TradeCondition): boolean {
  const subject = subjectOf(other);
  return (
    one.Id !== other.Id &&
    one.Tipo__c === other.Tipo__c &&
    subjectOf(one).every((text, at) => text === subject[at])
  );
}

/** No equivalent condition holds on any day of the period. Its first and its last day count. */
export const isTradeConditionValid = (condition: TradeCondition, others: TradeCondition[]) =>
  !others.some(
    (other) =>
      isEquivalent(condition, other) &&
      (condition.Fecha_inicio__c || unknownDay) <= (other.Fecha_fin__c || unknownDay) &&
      (condition.Fecha_fin__c || unknownDay) >= (other.Fecha_inicio__c || unknownDay),
  );

/** The end that is left once the start was moved. */
export const endAfter = (start: string | null, end: string | null) =>
  (end ?? '') < (start ?? '') ? '' : end;
