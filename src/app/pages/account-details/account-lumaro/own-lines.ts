interface Line {
  /** Empty for one that was added on the tablet. */
  id: string;
  idProducto: string;
}

/**
 * The list of the org with the user's own lines over it. What it lacks stands at the end as new: it was added here, or
 * others have taken it away since. What was new may have got an id there, and keeps it.
 */
export function withOwn<T extends Line>(held: T[], own: T[]): T[] {
  const byProduct = new Map(own.map((line) => [line.idProducto, line]));
  const known = new Set(held.map(({ idProducto }) => idProducto));
  const added = own.filter(({ idProducto }) => !known.has(idProducto));
  return [
    ...held.map((line) => ({ ...line, ...byProduct.get(line.idProducto), id: line.id })),
    ...added.map((line) => ({ ...line, id: '' })),
  ];
}
