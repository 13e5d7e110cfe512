/** Number as the org returns it. Unless a function says otherwise, an unknown amount is written as 0. */
type Amount = number | string | null | undefined;

/**
 * Rounds a number to the given number of decimals, with halves rounded up. Adding 0 turns -0 into 0, because
 * -0 would be shown with a minus sign.
 */
export const roundTo = (value: number, decimals: number) =>
  Math.round(value * 10 ** decimals) / 10 ** decimals + 0;

/**
 * Formats a number with at most this many decimals. Separates thousands only from 10,000 on: "1234,5" and
 * "12.345".
 */
const formatSpanish = (value: Amount, decimals: number) =>
  roundTo(Number(value) || 0, decimals).toLocaleString('es');

/** Formats a number with at most this many decimals. Separates thousands from 1,000 on: "1.234,5". */
const formatGerman = (value: Amount, decimals: number) =>
  roundTo(Number(value) || 0, decimals).toLocaleString('de', { maximumFractionDigits: decimals });

/**
 * Formats a number with exactly this many decimals, but a whole number with none. Returns "" for undefined.
 */
function formatDecimals(value: Amount, decimals: number): string {
  if (value === undefined) return '';
  const number = roundTo(Number(value) || 0, decimals);
  return number.toLocaleString('de', {
    minimumFractionDigits: Number.isInteger(number) ? 0 : decimals,
  });
}

// For a new column of a table, use the function whose comment names the kind of figure in that column. The
// examples show how each function writes 1234.5.

/** Formats volumes and amounts that a point of sale has bought: "1.234,50". */
export const decimalAdjust2 = (value: Amount) => formatDecimals(value, 2);
/** Formats volumes and amounts that a point of sale has bought, with one decimal: "1.234,5". */
export const decimalAdjust1 = (value: Amount) => formatDecimals(value, 1);
/** Formats volumes and amounts that a point of sale has bought, without decimals: "1.235". */
export const decimalAdjust0 = (value: Amount) => formatDecimals(value, 0);

/**
 * Formats volumes by month or brand, the parts of a distributed expense, and the discount matrix: "1234,5".
 */
export const fixNumber = (value: Amount) => formatSpanish(value, 2);

/** Formats assortment compliance and the churn rate: "1234,5". The caller adds the percent sign. */
export const formatPercentage = (value: Amount) => formatSpanish(value, 3);

/**
 * Formats the number and cost of units that are given free of charge: "1234,5". An unknown amount gives "".
 */
export const formatFreeUnits = (value: Amount) =>
  value === undefined || value === null ? '' : formatSpanish(value, 3);

/** Formats the litres of a brand in the assortment: "1234,5". An unknown amount gives "". */
export const formatAssortmentVolume = formatFreeUnits;

/**
 * Formats amounts in euros in "P&L", alerts and expenses, and amounts that are compared with them: "1.234,5".
 */
export const formatEuros = (value: Amount) => formatGerman(value, 2);

/** Formats amounts in euros in requests to trade marketing: "1.234,5". */
export const formatInvestment = (value: Amount) => formatGerman(value, 3);

/** Formats the discounts of a commercial policy, in any unit: "1.234,5". */
export const formatDiscount = (value: Amount) => formatGerman(value, 3);

/** Formats euros and litres without decimals, such as budgets, net sales and estimated volumes: "1.234". */
export const formatWhole = (value: Amount) => formatGerman(fixNumberNumber(value), 0);

/** Formats litres per year: "1 234,50". An unknown amount gives an empty text. */
export const formatLitresAYear = (value: Amount) =>
  value === '' || value === null || value === undefined
    ? ''
    : Number(value).toLocaleString('fr', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/**
 * Returns the whole part of a number, for calculations and input fields. Rounds to two decimals first, so
 * that 2.999 becomes 3.
 */
export const fixNumberNumber = (value: Amount) => Math.trunc(roundTo(Number(value) || 0, 2));

/** Returns the sum of a figure over all rows. A missing figure counts as 0. */
export const getTotalSum = <Figure extends PropertyKey>(
  rows: readonly Partial<Record<Figure, unknown>>[],
  figure: Figure,
) => rows.reduce<number>((sum, row) => sum + (Number(row[figure]) || 0), 0);

/**
 * Converts a number that the user has typed to one with a decimal point. A point can separate thousands or
 * decimals: "1.200" is twelve hundred, but "0.125" and "12.5" have decimals. Points before a comma always separate
 * thousands.
 */
export function parseNumber(text: string): string {
  const [whole, ...decimals] = text.split(',');
  const isGrouped = !!decimals.length || /^-?[1-9]\d{0,2}\.\d{3}$|\..*\./.test(whole);
  return [isGrouped ? whole.replaceAll('.', '') : whole, ...decimals].join('.');
}

/**
 * Whether the user has typed a number. The text "0" is a number, but the number 0 stands for an empty field.
 */
export const isValidNumber = (value: Amount) =>
  !!value && String(value).trim() !== '' && !Number.isNaN(Number(value));
