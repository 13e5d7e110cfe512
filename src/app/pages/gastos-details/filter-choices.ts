import { removeDuplicates } from '../../services/utils/lists';

/** Choice in a filter: a point of sale with its customer code, or a type of packaging. */
export interface FilterChoice {
  id: string;
  nombre: string;
}

/**
 * Adds choices to the known ones, which stay available. Skips choices without a code, and converts numeric
 * codes to text.
 */
export const mergeChoices = (previousChoices: FilterChoice[], newChoices: FilterChoice[]) =>
  removeDuplicates(
    [
      ...previousChoices,
      ...newChoices.filter(({ id }) => id).map((choice) => ({ ...choice, id: String(choice.id) })),
    ],
    'id',
  );
