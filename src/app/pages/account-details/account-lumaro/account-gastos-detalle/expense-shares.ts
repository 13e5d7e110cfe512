import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { inOrder } from '../../../../services/utils/in-order';
import { fixNumberNumber } from '../../../../services/utils/numbers';
import { isStr2IncludedInStr1 } from '../../../../services/utils/texts';

type Line = GastoExcepcionalDetalle;

/** Those of a pack, or all, with the largest volume first. */
export const linesOfPack = (lines: Line[], pack: string) =>
  inOrder(
    lines.filter(({ envaseProducto }) => !pack || isStr2IncludedInStr1(envaseProducto ?? '', pack)),
    { by: 'volumenAc', descending: true },
  );

/** The lines as the org has shared the amount out over some of them. Nothing is left for the others. */
export function withShares(lines: Line[], shared: Line[]): Line[] {
  const byProduct = new Map(shared.map((line) => [line.idProducto, line]));
  return lines.map(
    (line) => byProduct.get(line.idProducto) ?? { ...line, repartoOriginal: 0, repartoModif: 0 },
  );
}

/** Only the whole part of each share counts. */
export const totalOf = (lines: Line[], share: 'repartoOriginal' | 'repartoModif') =>
  sum(lines.map((line) => fixNumberNumber(line[share])));

/** What keeps the lines from being sent. They share out the amount by the total that the user reads and to the cent. */
export function obstacleOf(lines: Line[], amount: number): string | undefined {
  const shares = lines.map(({ repartoModif }) => centsOf(repartoModif));
  if (shares.some((cents) => cents < 0)) return 'El reparto de un SKU no puede ser negativo.';
  const cents = sum(shares);
  return cents === centsOf(amount) && totalOf(lines, 'repartoModif') * 100 === cents
    ? undefined
    : 'El reparto de unidades debe ser igual al importe del gasto excepcional.';
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

/** Whole numbers, as fractions do not add up exactly. */
const centsOf = (euros?: number) => Math.round((Number(euros) || 0) * 100);

/** Those with a share that the org does not have, and new ones. */
export const changedOf = (lines: Line[], held: Line[]) =>
  lines.filter(
    (line) =>
      !held.some(
        ({ idProducto, repartoModif = 0 }) =>
          idProducto === line.idProducto && repartoModif === (line.repartoModif ?? 0),
      ),
  );

/** Whether both lists share the amount out in the same way. */
export const isSameSharing = (some: Line[], others: Line[]) =>
  !changedOf(some, others).length && !changedOf(others, some).length;
