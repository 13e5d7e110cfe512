import { removeDuplicates } from '../../services/utils/lists';

/**
 * Choice in a filter of the settlement page: a point of sale with its customer code as the ID, or a pack
 * format.
 */
export interface FilterChoice {
  id: string;
  nombre: string;
}

/**
 * Adds new choices to those that a filter already has, without duplicates. Skips choices without an ID, and
 * converts numeric IDs to text.
 */
export const mergeChoices = (previousChoices: FilterChoice[], newChoices: FilterChoice[]) =>
  removeDuplicates(
    [
      ...previousChoices,
      ...newChoices.filter(({ id }) => id).map((choice) => ({ ...choice, id: String(choice.id) })),
    ],
    'id',
  );
