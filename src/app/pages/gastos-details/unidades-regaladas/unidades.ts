import { roundTo } from '../../../services/utils/numbers';
import type { FiltrosLiquidacion } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';

/**
 * Name of the property that contains the key of a free product. It is a symbol, because symbols are left out
 * of JSON, so that the key isn't sent to the org.
 */
export const clave = Symbol('clave');

/** Units of a product that a distributor has given to a point of sale free of charge. */
export interface UnidadesRegaladas {
  [clave]: string;
  /** ID of the org's record. The org may leave it out. */
  id?: string;
  codigoDistribuidor: string;
  nombreDistribuidor: string;
  codigoPdv: string;
  nombrePdv: string;
  codigoProducto: string;
  descripcionProducto: string;
  envaseProducto: string;
  /** Price of all proposed units together, in euros. */
  tarifaxUnidad: number | null;
  /** Number of proposed units, which is the maximum that can be settled. */
  unidadesRegaloOriginal: number;
  /** Number of units to settle, which the user can edit. */
  unidadesRegaloModif: number;
  concepto: string;
  /** Month in which the data of the units was transmitted to the brewer, from "01" to "12". */
  mesTrasmision: string;
  mesLiquidacion: string;
}

/**
 * Adds a key to each free product, which stays the same in later downloads. Some orgs send no IDs, so the key
 * consists of all IDs, codes and months. Other fields can change, for example the name of a point of sale. A
 * number distinguishes identical free products. Leaves out records that the org lists twice.
 */
export function conClaves(rows: Omit<UnidadesRegaladas, typeof clave>[]): UnidadesRegaladas[] {
  const counts = new Map<string, number>();
  return rows.flatMap((row) => {
    const keyFields = Object.entries(row).filter(([name]) => /^(id|codigo|mes)/i.test(name));
    const text = JSON.stringify(keyFields.sort());
    const count = counts.get(text) ?? 0;
    if (row.id && count) return [];
    counts.set(text, count + 1);
    return [{ ...row, [clave]: `${text} ${count}` }];
  });
}

/**
 * Returns the price of the units to settle, in euros. It is a proportional part of the price of all proposed
 * units.
 */
export const importeDe = ({
  tarifaxUnidad,
  unidadesRegaloModif,
  unidadesRegaloOriginal,
}: Pick<UnidadesRegaladas, 'tarifaxUnidad' | 'unidadesRegaloModif' | 'unidadesRegaloOriginal'>) =>
  tarifaxUnidad && unidadesRegaloOriginal
    ? roundTo((tarifaxUnidad * unidadesRegaloModif) / unidadesRegaloOriginal, 2)
    : tarifaxUnidad;

/**
 * Returns a function that checks whether a free product has the same number of units and the same concept in
 * `rows`.
 */
export function isUnchangedIn(rows: UnidadesRegaladas[]): (row: UnidadesRegaladas) => boolean {
  const textOf = (row: UnidadesRegaladas) =>
    [row[clave], Number(row.unidadesRegaloModif), row.concepto].join();
  const texts = new Set(rows.map(textOf));
  return (row) => texts.has(textOf(row));
}

/**
 * Returns a text with the number of rows that will be settled. Rows that the filter hides are settled as
 * well, so the text mentions them.
 */
export function alcanceDe(total: number, visibleCount: number): string {
  const scope = total === 1 ? 'Se liquidará 1 línea' : `Se liquidarán ${total} líneas`;
  const hidden = total - visibleCount;
  if (!hidden) return scope;
  const oculta = hidden === 1 ? 'oculta' : 'ocultas';
  return `${scope}: ${visibleCount} a la vista y ${hidden} ${oculta} por el filtro`;
}

/**
 * Returns the free products that match the filters. If the user has selected months, sorts them by the month
 * in which they are settled.
 */
export function filtrarUnidades<
  T extends Pick<UnidadesRegaladas, 'codigoPdv' | 'envaseProducto' | 'mesLiquidacion'>,
>(rows: T[], { pdv, envase, meses }: FiltrosLiquidacion): T[] {
  const matchingRows = rows.filter(
    ({ codigoPdv, envaseProducto }) =>
      (!pdv || `${codigoPdv}` === pdv) && (!envase || envaseProducto === envase),
  );
  if (!meses.length) return matchingRows;
  return [...meses]
    .sort()
    .flatMap((mes) =>
      matchingRows.filter(({ mesLiquidacion }) => Number(mesLiquidacion) === Number(mes)),
    );
}
