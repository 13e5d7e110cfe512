type ConceptCondition = (index: number) => boolean;

const fromEighth: ConceptCondition = (index) => index >= 8;
const onlyAuthorised: ConceptCondition = (index) => index === 10;

/**
 * Rules for the concepts of new expenses, by the code of the expense type. Each function gets the position of
 * a concept in the org's list of concepts, and returns whether the expense type has this concept.
 */
const newExpenseConditions: Record<string, ConceptCondition> = {
  1: (index) => index < 6 || index === 7,
  2: fromEighth,
  3: (index) => index === 6 || fromEighth(index),
  4: onlyAuthorised,
};

/**
 * Rules for the concepts of existing expenses, by the code of the expense type. Old expenses may have
 * concepts that are no longer possible in new ones.
 */
const listedExpenseConditions: Record<string, ConceptCondition> = {
  1: (index) => index < 8,
  2: fromEighth,
  3: fromEighth,
  4: onlyAuthorised,
};

/**
 * Returns the expense concepts that belong to an expense type. If `isNew` is true, returns those for a new
 * expense, otherwise those for filtering existing expenses.
 */
export const conceptsOfType = <T>(concepts: T[], type: string, isNew: boolean): T[] =>
  concepts.filter((_, index) =>
    (isNew ? newExpenseConditions : listedExpenseConditions)[type]?.(index),
  );
