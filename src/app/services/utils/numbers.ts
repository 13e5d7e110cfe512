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

/** In German notation, with a point from the thousands on and so many decimals at most. */
const germanNumber = (value: Amount, decimals: number) =>
  rounded(Number(value) || 0, decimals).toLocaleString('de', { maximumFractionDigits: decimals });

/** Amounts of a profit and loss. */
export const germanNumber2 = (value: Amount) => germanNumber(value, 2);

/** Discounts of a commercial policy. */
export const germanNumber3 = (value: Amount) => germanNumber(value, 3);

/** Volumes and sales of a commercial policy: what follows the comma is dropped. */
export const germanWhole = (value: Amount) => germanNumber(fixNumberNumber(value), 0);

/** Litres a year, in French notation with both decimals. What is not known is an empty text. */
export const frenchNumber2 = (value: Amount) =>
  value === '' || value === null || value === undefined
    ? ''
    : Number(value).toLocaleString('fr', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** The whole part of the value rounded to two decimals. */
export const fixNumberNumber = (value: Amount) => Math.trunc(rounded(Number(value) || 0, 2));

/** The sum of a figure over all rows. What is missing counts 0. */
export const getTotalSum = <Figure extends PropertyKey>(
  rows: readonly Partial<Record<Figure, unknown>>[],
  figure: Figure,
) => rows.reduce<number>((sum, row) => sum + (Number(row[figure]) || 0), 0);

/**
 * A number as users type it, with a decimal point. They separate thousands as the screens do: "1.200" is twelve
 * hundred, while "0.125" and "12.5" have decimals.
 */
export function readNumber(text: string): string {
  const [whole, ...decimals] = text.split(',');
  const isGrouped = /^-?[1-9]\d{0,2}(\.\d{3})+(\.\d{0,2})?$/.test(whole);
  return [isGrouped ? whole.replaceAll('.', '') : whole, ...decimals].join('.');
}

/** Whether a typed text reads as a number. The number 0 counts as nothing typed. */
export const isValidNumber = (value: Amount) =>
  !!value && String(value).trim() !== '' && !Number.isNaN(Number(value));
