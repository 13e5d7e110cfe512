import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { sortRows } from '../../../../services/utils/sort-rows';
import { fixNumberNumber } from '../../../../services/utils/numbers';
import { isStr2IncludedInStr1 } from '../../../../services/utils/texts';

type Line = GastoExcepcionalDetalle;

/** Returns the lines of a pack, or all if it is empty, with the largest volume first. */
export const linesOfPack = (lines: Line[], pack: string) =>
  sortRows(
    lines.filter(({ envaseProducto }) => !pack || isStr2IncludedInStr1(envaseProducto ?? '', pack)),
    { by: 'volumenAc', descending: true },
  );

/** Applies the shares that the org has calculated. Lines without one get 0. */
export function withShares(lines: Line[], calculatedLines: Line[]): Line[] {
  const byProduct = new Map(calculatedLines.map((line) => [line.idProducto, line]));
  return lines.map(
    (line) => byProduct.get(line.idProducto) ?? { ...line, repartoOriginal: 0, repartoModif: 0 },
  );
}

/** Returns the sum of the shares, each cut to whole euros. */
export const totalOf = (lines: Line[], field: 'repartoOriginal' | 'repartoModif') =>
  sum(lines.map((line) => fixNumberNumber(line[field])));

/** Returns why the lines can't be saved. Both the exact sum and the displayed total must equal the amount. */
export function validationErrorOf(lines: Line[], amount: number): string | undefined {
  const shares = lines.map(({ repartoModif }) => centsOf(repartoModif));
  if (shares.some((cents) => cents < 0)) return 'El reparto de un SKU no puede ser negativo.';
  const cents = sum(shares);
  return cents === centsOf(amount) && totalOf(lines, 'repartoModif') * 100 === cents
    ? undefined
    : 'El reparto de unidades debe ser igual al importe del gasto excepcional.';
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

/** Converts euros to cents, because sums of fractions are not exact. */
const centsOf = (euros?: number) => Math.round((Number(euros) || 0) * 100);

/** Returns the lines that are new or whose share differs from the org's. */
export const changedLines = (lines: Line[], orgLines: Line[]) =>
  lines.filter(
    (line) =>
      !orgLines.some(
        ({ idProducto, repartoModif = 0 }) =>
          idProducto === line.idProducto && repartoModif === (line.repartoModif ?? 0),
      ),
  );

/** Whether both lists have the same products with the same shares. */
export const hasSameShares = (some: Line[], others: Line[]) =>
  !changedLines(some, others).length && !changedLines(others, some).length;
