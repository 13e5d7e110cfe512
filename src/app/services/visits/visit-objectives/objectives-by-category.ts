import type { PicklistEntry } from '../../../models/picklist';
import { groupBy } from '../../utils/lists';
import { getDependentElements, getDependentElements2 } from '../../utils/picklists';

export interface ObjectiveCategory {
  categoria: PicklistEntry;
  objetivos: PicklistEntry[];
}

/**
 * Returns the active objectives that are possible for a front, grouped by category and in the org's order.
 * Skips objectives without a category.
 */
export function objectivesByCategory(
  front: string,
  fronts: PicklistEntry[],
  objectives: PicklistEntry[],
  categories: PicklistEntry[],
): ObjectiveCategory[] {
  const allowedObjectives = getDependentElements(fronts, front, objectives)
    .filter(({ active }) => active !== false)
    .map(({ value }) => getDependentElements2(objectives, value, categories))
    .filter(({ categoria }) => categoria.label);
  return [...groupBy(allowedObjectives, 'categoria')].map(([categoria, group]) => ({
    categoria,
    objetivos: group.map(({ objetivo }) => objetivo),
  }));
}
