interface Line {
  /** ID of the line in the org. Empty if the user has added the line and the org doesn't have it yet. */
  id: string;
  idProducto: string;
}

/**
 * Returns the org's lines with the user's changes. Each line is about one product, for example its expected
 * volume. Lines are matched by product, not by ID, because the user's copy of a new line has no ID, even if
 * the org has already saved it. Lines that the org doesn't have come last, with an empty ID. Either the user
 * has added them, or a colleague has deleted them.
 */
export function withUserLines<T extends Line>(orgLines: T[], userLines: T[]): T[] {
  const byProduct = new Map(userLines.map((line) => [line.idProducto, line]));
  const orgProductIds = new Set(orgLines.map(({ idProducto }) => idProducto));
  const unmatchedLines = userLines.filter(({ idProducto }) => !orgProductIds.has(idProducto));
  return [
    ...orgLines.map((line) => ({ ...line, ...byProduct.get(line.idProducto), id: line.id })),
    ...unmatchedLines.map((line) => ({ ...line, id: '' })),
  ];
}
