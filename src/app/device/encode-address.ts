/**
 * Encodes blanks and accents in an address, as browsers do. Without this, iPads request an address with "+"
 * instead of each blank.
 */
export const encodeAddress = (url: string) => new URL(url, location.href).href;
