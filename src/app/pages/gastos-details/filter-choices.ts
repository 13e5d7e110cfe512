import { removeDuplicates } from '../../services/utils/lists';

/** A point of sale, by its customer code, or a pack that rows can be narrowed to. */
export interface FilterChoice {
  id: string;
  nombre: string;
}

/**
 * What was offered before stays, whichever rows come later. Rows without a code add nothing; one that comes as a number
 * is its digits.
 */
export const withChoices = (known: FilterChoice[], found: FilterChoice[]) =>
  removeDuplicates(
    [
      ...known,
      ...found.filter(({ id }) => id).map((choice) => ({ ...choice, id: String(choice.id) })),
    ],
    'id',
  );
