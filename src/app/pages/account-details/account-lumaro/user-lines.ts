interface Line {
  /** Empty for a line that was added on the tablet. */
  id: string;
  idProducto: string;
}

/**
 * Returns the org's lines with the user's changes, matched by product. Lines that the org lacks come last,
 * with an empty ID: the user has added them, or a colleague has deleted them. All others have the org's ID,
 * because a save with a lost response may have created them.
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
