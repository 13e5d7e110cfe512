/** As the org gives it. What is not known reads as 0, where the function does not say otherwise. */
type Amount = number | string | null | undefined;

/** Halves go up. Adding 0 turns -0 into 0. */
export const rounded = (value: number, decimals: number) =>
  Math.round(value * 10 ** decimals) / 10 ** decimals + 0;

/** With so many decimals at most, and a point from ten thousand on. */
const spanish = (value: Amount, decimals: number) =>
  rounded(Number(value) || 0, decimals).toLocaleString('es');

/** The same with a point from the thousands on. */
const german = (value: Amount, decimals: number) =>
  rounded(Number(value) || 0, decimals).toLocaleString('de', { maximumFractionDigits: decimals });

/** The same with all decimals or none. An absent value gives an empty text. */
function adjust(value: Amount, decimals: number): string {
  if (value === undefined) return '';
  const number = rounded(Number(value) || 0, decimals);
  return number.toLocaleString('de', {
    minimumFractionDigits: Number.isInteger(number) ? 0 : decimals,
  });
}

// A new column takes the function whose comment names its figure. Behind it stands how 1234.5 reads there.

/** What a point of sale has bought: "1.234,50". How many decimals it has is up to the screen. */
export const decimalAdjust2 = (value: Amount) => adjust(value, 2);
export const decimalAdjust1 = (value: Amount) => adjust(value, 1);
export const decimalAdjust0 = (value: Amount) => adjust(value, 0);

/** Volumes by month or by brand, how an expense is shared out, and the discount matrix: "1234,5". */
export const fixNumber = (value: Amount) => spanish(value, 2);

/** Compliance with the assortment, and the churn rate: "1234,5". The sign stands in the template. */
export const writePercentage = (value: Amount) => spanish(value, 3);

/** Litres of a brand in the assortment: "1234,5". */
export const writeAssortmentVolume = (value: Amount) => spanish(value, 3);

/** Units given away for free, and what they cost: "1234,5", and an empty text for what is not known. */
export const writeFreeUnits = (value: Amount) =>
  value === undefined || value === null ? '' : spanish(value, 3);

/** Euros of a profit and loss, of an alert or of one expense, and what is compared with them: "1.234,5". */
export const writeEuros = (value: Amount) => german(value, 2);

/** Euros of a request to trade marketing: "1.234,5". */
export const writeInvestment = (value: Amount) => german(value, 3);

/** Discounts of a commercial policy, in whatever unit: "1.234,5". */
export const writeDiscount = (value: Amount) => german(value, 3);

/** Euros and litres that are read as a whole, as budgets, net sales and estimated volumes: "1.234". */
export const writeWhole = (value: Amount) => german(fixNumberNumber(value), 0);

/** Litres a year: "1 234,50", and an empty text for what is not known. */
export const writeLitresAYear = (value: Amount) =>
  value === '' || value === null || value === undefined
    ? ''
    : Number(value).toLocaleString('fr', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** The whole part of the value rounded to two decimals, to reckon with or to be edited. */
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
  const isGrouped = /^-?[1-9]\d{0,2}\.\d{3}$|\..*\./.test(whole);
  return [isGrouped ? whole.replaceAll('.', '') : whole, ...decimals].join('.');
}

/** Whether a typed text reads as a number. The number 0 counts as nothing typed. */
export const isValidNumber = (value: Amount) =>
  !!value && String(value).trim() !== '' && !Number.isNaN(Number(value));
