import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { sortRows } from '../../../../services/utils/sort-rows';
import { fixNumberNumber } from '../../../../services/utils/numbers';
import { isStr2IncludedInStr1 } from '../../../../services/utils/texts';

type Line = GastoExcepcionalDetalle;

/**
 * Returns the products of an expense that have this pack format, sorted by volume. Returns all products if
 * `pack` is empty.
 */
export const linesOfPack = (lines: Line[], pack: string) =>
  sortRows(
    lines.filter(({ envaseProducto }) => !pack || isStr2IncludedInStr1(envaseProducto ?? '', pack)),
    { by: 'volumenAc', descending: true },
  );

/**
 * Returns the products of an expense with the shares that the org has calculated. Products without a
 * calculated share get 0 €.
 */
export function withShares(lines: Line[], calculatedLines: Line[]): Line[] {
  const byProduct = new Map(calculatedLines.map((line) => [line.idProducto, line]));
  return lines.map(
    (line) => byProduct.get(line.idProducto) ?? { ...line, repartoOriginal: 0, repartoModif: 0 },
  );
}

/**
 * Returns the total that the table shows. It ignores the cents of each share: 33.33 + 33.33 + 33.34 is shown
 * as 99.
 */
export const totalOf = (lines: Line[], field: 'repartoOriginal' | 'repartoModif') =>
  sum(lines.map((line) => fixNumberNumber(line[field])));

/**
 * Returns an error message if the shares of the products can't be saved, otherwise undefined. Both the exact
 * sum of the shares and the total that the table shows have to equal the amount of the expense.
 */
export function validationErrorOf(lines: Line[], amount: number): string | undefined {
  const shares = lines.map(({ repartoModif }) => centsOf(repartoModif));
  if (shares.some((cents) => cents < 0)) return 'El reparto de un SKU no puede ser negativo.';
  const cents = sum(shares);
  return cents === centsOf(amount) && totalOf(lines, 'repartoModif') * 100 === cents
    ? undefined
    : 'El reparto de unidades debe ser igual al importe del gasto excepcional.';
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

/** Converts euros to whole cents, because adding decimals such as 0.1 and 0.2 is not exact. */
const centsOf = (euros?: number | null) => Math.round((Number(euros) || 0) * 100);

/**
 * Returns the products that are missing in the org's list, or have a different share of the expense there.
 */
export const changedLines = (lines: Line[], orgLines: Line[]) =>
  lines.filter(
    (line) =>
      !orgLines.some(
        ({ idProducto, repartoModif }) =>
          idProducto === line.idProducto && (repartoModif ?? 0) === (line.repartoModif ?? 0),
      ),
  );

/** Whether both lists have the same products with the same shares of the expense. */
export const hasSameShares = (some: Line[], others: Line[]) =>
  !changedLines(some, others).length && !changedLines(others, some).length;
