/** By which field a table is sorted, and whether the highest comes first. */
export interface Order<Key extends PropertyKey = string> {
  by: Key;
  descending: boolean;
}

/**
 * A sorted copy, in which equal rows keep their order. Texts go by their characters' codes, the empty one first.
 * Rows without a value count as the highest.
 */
export function inOrder<T>(rows: readonly T[], { by, descending }: Order<keyof T>): T[] {
  const compare = (a: T[keyof T], b: T[keyof T]) => {
    const [first, second] = [isMissing(a), isMissing(b)];
    if (first || second) return Number(first) - Number(second);
    return a < b ? -1 : Number(a > b);
  };
  return [...rows].sort((a, b) => (descending ? compare(b[by], a[by]) : compare(a[by], b[by])));
}

const isMissing = (value: unknown) => value === undefined || value === null;
