type Amount = number | string | null | undefined;

/** Halves go up. Adding 0 turns -0 into 0. */
export const rounded = (value: number, decimals: number) =>
  Math.round(value * 10 ** decimals) / 10 ** decimals + 0;

/**
 * For tables: all decimals or none, and a point from the thousands on. That is the German notation;
 * the Spanish one has no point before ten thousand.
 */
function adjust(value: Amount, decimals: number): string | undefined {
  if (value === undefined) return undefined;
  const number = rounded(Number(value) || 0, decimals);
  return number.toLocaleString('de', {
    minimumFractionDigits: Number.isInteger(number) ? 0 : decimals,
  });
}

export const decimalAdjust2 = (value: Amount) => adjust(value, 2);
export const decimalAdjust1 = (value: Amount) => adjust(value, 1);
export const decimalAdjust0 = (value: Amount) => adjust(value, 0);

/** In Spanish notation, with two decimals at most. */
export const fixNumber = (value: Amount) => rounded(Number(value) || 0, 2).toLocaleString('es');

/** As `fixNumber`, with three decimals at most. */
export const spanishNumber = (value: Amount) => rounded(Number(value) || 0, 3).toLocaleString('es');

/** The whole part of the value rounded to two decimals. */
export const fixNumberNumber = (value: Amount) => Math.trunc(rounded(Number(value) || 0, 2));

/** Whether a typed text reads as a number. The number 0 counts as nothing typed. */
export const isValidNumber = (value: Amount) =>
  !!value && String(value).trim() !== '' && !Number.isNaN(Number(value));
