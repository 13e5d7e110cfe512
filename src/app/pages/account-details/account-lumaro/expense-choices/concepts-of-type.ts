type ConceptCondition = (index: number) => boolean;

const fromEighth: ConceptCondition = (index) => index >= 8;
const onlyAuthorised: ConceptCondition = (index) => index === 10;

/**
 * Expense concepts that a new expense can have, by the code of its type. Each condition checks the position
 * of a concept in the picklist.
 */
const newExpenseConditions: Record<string, ConceptCondition> = {
  1: (index) => index < 6 || index === 7,
  2: fromEighth,
  3: (index) => index === 6 || fromEighth(index),
  4: onlyAuthorised,
};

/**
 * Expense concepts that an existing expense can have, by the code of its type. Old expenses may have concepts
 * that are no longer possible in new ones.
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
