type HasConcept = (place: number) => boolean;

const fromEighth: HasConcept = (place) => place >= 8;
const onlyAuthorised: HasConcept = (place) => place === 10;

/** By the code of a type, at which places of the picklist its concepts stand. */
const ofNewExpenses: Record<string, HasConcept> = {
  1: (place) => place < 6 || place === 7,
  2: fromEighth,
  3: (place) => place === 6 || fromEighth(place),
  4: onlyAuthorised,
};

/** Those that expenses may have had in other years are found too. */
const ofListedExpenses: Record<string, HasConcept> = {
  1: (place) => place < 8,
  2: fromEighth,
  3: fromEighth,
  4: onlyAuthorised,
};

/** What an expense of a type can be for: a new one or, for a filter, one that exists. */
export const conceptsOfType = <T>(concepts: T[], type: string, isNew: boolean): T[] =>
  concepts.filter((_, place) => (isNew ? ofNewExpenses : ofListedExpenses)[type]?.(place));
