type ConceptCondition = (index: number) => boolean;

const fromEighth: ConceptCondition = (index) => index >= 8;
const onlyAuthorised: ConceptCondition = (index) => index === 10;

/** Concepts of new expenses by type code, as conditions on their index in the picklist. */
const newExpenseConditions: Record<string, ConceptCondition> = {
  1: (index) => index < 6 || index === 7,
  2: fromEighth,
  3: (index) => index === 6 || fromEighth(index),
  4: onlyAuthorised,
};

/** Concepts of existing expenses by type code. Old ones may have a concept that new ones can't have. */
const listedExpenseConditions: Record<string, ConceptCondition> = {
  1: (index) => index < 8,
  2: fromEighth,
  3: fromEighth,
  4: onlyAuthorised,
};

/** Returns the concepts of an expense type, either for a new expense or to filter existing ones. */
export const conceptsOfType = <T>(concepts: T[], type: string, isNew: boolean): T[] =>
  concepts.filter((_, index) =>
    (isNew ? newExpenseConditions : listedExpenseConditions)[type]?.(index),
  );
