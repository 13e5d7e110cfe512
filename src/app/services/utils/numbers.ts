/** Number as the org returns it. Unless a function says otherwise, an unknown amount is written as 0. */
type Amount = number | string | null | undefined;

/** Rounds to this number of decimals, with halves rounded up. Adding 0 turns -0 into 0. */
export const roundTo = (value: number, decimals: number) =>
  Math.round(value * 10 ** decimals) / 10 ** decimals + 0;

/** Formats a number with at most this many decimals, and with a thousands separator from 10,000 on. */
const formatSpanish = (value: Amount, decimals: number) =>
  roundTo(Number(value) || 0, decimals).toLocaleString('es');

/** Formats a number with at most this many decimals, and with a thousands separator from 1,000 on. */
const formatGerman = (value: Amount, decimals: number) =>
  roundTo(Number(value) || 0, decimals).toLocaleString('de', { maximumFractionDigits: decimals });

/** Formats a number with exactly this many decimals, or none if it is whole. Undefined gives "". */
function formatDecimals(value: Amount, decimals: number): string {
  if (value === undefined) return '';
  const number = roundTo(Number(value) || 0, decimals);
  return number.toLocaleString('de', {
    minimumFractionDigits: Number.isInteger(number) ? 0 : decimals,
  });
}

// For a new column, use the function whose comment names its figure. The examples show how 1234.5 is written.

/** Formats what a point of sale has bought: "1.234,50". The screen chooses the number of decimals. */
export const decimalAdjust2 = (value: Amount) => formatDecimals(value, 2);
export const decimalAdjust1 = (value: Amount) => formatDecimals(value, 1);
export const decimalAdjust0 = (value: Amount) => formatDecimals(value, 0);

/** Formats volumes by month or brand, the shares of an expense, and the discount matrix: "1234,5". */
export const fixNumber = (value: Amount) => formatSpanish(value, 2);

/** Formats assortment compliance and the churn rate: "1234,5". The caller adds the percent sign. */
export const formatPercentage = (value: Amount) => formatSpanish(value, 3);

/** Formats the litres of a brand in the assortment: "1234,5". */
export const formatAssortmentVolume = (value: Amount) => formatSpanish(value, 3);

/** Formats free units and their cost: "1234,5". An unknown amount gives an empty text. */
export const formatFreeUnits = (value: Amount) =>
  value === undefined || value === null ? '' : formatSpanish(value, 3);

/** Formats the euros of profit and loss, alerts and expenses, and amounts compared with them: "1.234,5". */
export const formatEuros = (value: Amount) => formatGerman(value, 2);

/** Formats the euros of a request to trade marketing: "1.234,5". */
export const formatInvestment = (value: Amount) => formatGerman(value, 3);

/** Formats the discounts of a commercial policy, in any unit: "1.234,5". */
export const formatDiscount = (value: Amount) => formatGerman(value, 3);

/** Formats euros and litres without decimals, such as budgets, net sales and estimated volumes: "1.234". */
export const formatWhole = (value: Amount) => formatGerman(fixNumberNumber(value), 0);

/** Formats litres a year: "1 234,50". An unknown amount gives an empty text. */
export const formatLitresAYear = (value: Amount) =>
  value === '' || value === null || value === undefined
    ? ''
    : Number(value).toLocaleString('fr', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** Rounds to two decimals and returns the whole part, for calculations and inputs. */
export const fixNumberNumber = (value: Amount) => Math.trunc(roundTo(Number(value) || 0, 2));

/** Returns the sum of a figure over all rows. A missing figure counts as 0. */
export const getTotalSum = <Figure extends PropertyKey>(
  rows: readonly Partial<Record<Figure, unknown>>[],
  figure: Figure,
) => rows.reduce<number>((sum, row) => sum + (Number(row[figure]) || 0), 0);

/**
 * Converts a typed number to one with a decimal point. Like the screens, users separate thousands with
 * points: "1.200" is twelve hundred, while "0.125" and "12.5" have decimals.
 */
export function parseNumber(text: string): string {
  const [whole, ...decimals] = text.split(',');
  const isGrouped = /^-?[1-9]\d{0,2}\.\d{3}$|\..*\./.test(whole);
  return [isGrouped ? whole.replaceAll('.', '') : whole, ...decimals].join('.');
}

/** Whether the user has typed a number. The number 0 counts as no input, the text "0" as a number. */
export const isValidNumber = (value: Amount) =>
  !!value && String(value).trim() !== '' && !Number.isNaN(Number(value));
