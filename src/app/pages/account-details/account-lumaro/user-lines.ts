interface Line {
  /** ID in the org. Empty for a line that the user has added and the org doesn't have yet. */
  id: string;
  idProducto: string;
}

/**
 * Returns the org's lines with the user's changes. The product of a line determines which lines belong
 * together, because a new line has no ID, even if a save with a lost response has created it in the org.
 * Lines that the org doesn't have come last, with an empty ID. Either the user has added them, or a colleague
 * has deleted them.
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
