type HasConcept = (place: number) => boolean;

const fromEighth: HasConcept = (place) => place >= 8;
const onlyAuthorised: HasConcept = (place) => place === 10;

/** Concepts of new expenses by type code, as conditions on their index in the picklist. */
const ofNewExpenses: Record<string, HasConcept> = {
  1: (place) => place < 6 || place === 7,
  2: fromEighth,
  3: (place) => place === 6 || fromEighth(place),
  4: onlyAuthorised,
};

/** Concepts of existing expenses by type code. Old ones may have a concept that new ones can't have. */
const ofListedExpenses: Record<string, HasConcept> = {
  1: (place) => place < 8,
  2: fromEighth,
  3: fromEighth,
  4: onlyAuthorised,
};

/** Returns the concepts of an expense type, either for a new expense or to filter existing ones. */
export const conceptsOfType = <T>(concepts: T[], type: string, isNew: boolean): T[] =>
  concepts.filter((_, place) => (isNew ? ofNewExpenses : ofListedExpenses)[type]?.(place));
