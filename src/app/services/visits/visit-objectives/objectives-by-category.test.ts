import type { PicklistEntry } from '../../../models/picklist';
import { objectivesByCategory } from './objectives-by-category';

/**
 * Creates an entry of a picklist that depends on another picklist, as the possible objectives depend on the
 * front. `positions` says for which entries of the other picklist this entry is possible: 0 is the first.
 */
function entry(value: string, ...positions: number[]): PicklistEntry {
  const bytes = [0, 0];
  for (const position of positions) bytes[position >> 3] |= 0x80 >> (position % 8);
  return { value, label: `Label ${value}`, validFor: btoa(String.fromCharCode(...bytes)) };
}

it('Objectives by category: lists each active objective of a front under the last of its possible categories', () => {
  const fronts = [...'0123456789'].map((value) => entry(value));
  const objectives = [
    entry('terrace', 9),
    entry('tap', 0, 9),
    entry('cellar', 9),
    entry('menu', 0),
    entry('glasses', 9),
    { ...entry('mirror', 9), active: false as const },
  ];
  const categories = [entry('sales', 1, 4), entry('visibility', 0, 1, 3, 5)];
  const groups = objectivesByCategory('9', fronts, objectives, categories).map(
    ({ categoria, objetivos }) => [categoria.value, ...objetivos.map(({ value }) => value)],
  );
  expect(groups).toEqual([
    ['visibility', 'terrace', 'tap'],
    ['sales', 'glasses'],
  ]);
  expect(objectivesByCategory('', fronts, objectives, categories)).toEqual([]);
});
