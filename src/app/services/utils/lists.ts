/** Returns the list without elements that have the same value of `key` as an earlier element. */
export function removeDuplicates<T, Key extends keyof T>(list: readonly T[], key: Key): T[] {
  return [...groupBy(list, key).values()].map(([first]) => first);
}

/**
 * Removes records with the same ID as an earlier one, because some of the org's services can list a record
 * twice. Keeps all records without an ID, because these are new.
 */
export function uniqueRecords<T, Key extends keyof T>(records: readonly T[], idField: Key): T[] {
  const ids = new Set<T[Key]>();
  return records.filter(({ [idField]: id }) => !id || (!ids.has(id) && ids.add(id)));
}

/** Groups the elements of a list by their value of `key`. */
export function groupBy<T, Key extends keyof T>(list: readonly T[], key: Key): Map<T[Key], T[]> {
  const groups = new Map<T[Key], T[]>();
  for (const element of list) addToGroup(groups, element[key], element);
  return groups;
}

export function addToGroup<Value, T>(groups: Map<Value, T[]>, value: Value, element: T): void {
  const group = groups.get(value);
  if (group) group.push(element);
  else groups.set(value, [element]);
}

/** Splits the list into blocks of at most this size. */
export const inBlocks = <T>(list: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(list.length / size) }, (_, index) =>
    list.slice(index * size, (index + 1) * size),
  );

/**
 * Returns a copy of the selection to which the elements were added or, if `isSelected` is false, from which
 * they were removed.
 */
export function withSelection<T>(
  selection: ReadonlySet<T>,
  elements: T[],
  isSelected: boolean,
): Set<T> {
  const newSelection = new Set(selection);
  for (const element of elements)
    if (isSelected) newSelection.add(element);
    else newSelection.delete(element);
  return newSelection;
}
