/** Sort order of a table. */
export interface Order<Key extends PropertyKey = string> {
  by: Key;
  descending: boolean;
}

/**
 * Returns a sorted copy of the rows. Equal rows keep their order. Texts are compared by character code, so
 * empty texts come first. Missing values count as the highest.
 */
export function sortRows<T>(rows: readonly T[], { by, descending }: Order<keyof T>): T[] {
  const compare = (a: T[keyof T], b: T[keyof T]) => {
    const [first, second] = [isMissing(a), isMissing(b)];
    if (first || second) return Number(first) - Number(second);
    return a < b ? -1 : Number(a > b);
  };
  return [...rows].sort((a, b) => (descending ? compare(b[by], a[by]) : compare(a[by], b[by])));
}

const isMissing = (value: unknown) => value === undefined || value === null;
