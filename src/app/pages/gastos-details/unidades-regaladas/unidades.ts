import { roundTo } from '../../../services/utils/numbers';
import type { FiltrosLiquidacion } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';

/** Property for the key of a row. As a symbol it isn't part of the JSON that is sent to the org. */
export const clave = Symbol('clave');

/** Free units of one product that a distributor has given to a point of sale. */
export interface UnidadesRegaladas {
  [clave]: string;
  codigoDistribuidor: string;
  nombreDistribuidor: string;
  codigoPdv: string;
  nombrePdv: string;
  codigoProducto: string;
  descripcionProducto: string;
  envaseProducto: string;
  /** Price of all proposed units together, in euros. */
  tarifaxUnidad: number | null;
  /** Proposed units, which are the maximum that can be settled. */
  unidadesRegaloOriginal: number;
  /** Units to settle, as edited by the user. */
  unidadesRegaloModif: number;
  concepto: string;
  /** Month of the transmission, from "01" to "12". */
  mesTrasmision: string;
  mesLiquidacion: string;
}

/**
 * Adds a key to each row that stays the same in later downloads. Some orgs send no IDs, so the key contains
 * the fields that neither the user nor a new proposal changes. A number distinguishes identical rows.
 */
export function conClaves(rows: Omit<UnidadesRegaladas, typeof clave>[]): UnidadesRegaladas[] {
  const counts = new Map<string, number>();
  return rows.map((row) => {
    const { tarifaxUnidad, unidadesRegaloOriginal, unidadesRegaloModif, concepto, ...keyFields } =
      row;
    const text = JSON.stringify(keyFields);
    const count = counts.get(text) ?? 0;
    counts.set(text, count + 1);
    return { ...row, [clave]: `${text} ${count}` };
  });
}

/** Returns the part of the proposed amount for the units to settle, in euros. */
export const importeDe = ({
  tarifaxUnidad,
  unidadesRegaloModif,
  unidadesRegaloOriginal,
}: Pick<UnidadesRegaladas, 'tarifaxUnidad' | 'unidadesRegaloModif' | 'unidadesRegaloOriginal'>) =>
  tarifaxUnidad && unidadesRegaloOriginal
    ? roundTo((tarifaxUnidad * unidadesRegaloModif) / unidadesRegaloOriginal, 2)
    : tarifaxUnidad;

/** Extracts the fields of a row from its key, such as the names of point of sale and product. */
export const filaDe = (key: string) =>
  JSON.parse(key.slice(0, key.lastIndexOf(' '))) as Partial<UnidadesRegaladas>;

/** Returns a function that tells whether a row is in the list with the same units and concept. */
export function isUnchangedIn(rows: UnidadesRegaladas[]): (row: UnidadesRegaladas) => boolean {
  const textOf = (row: UnidadesRegaladas) =>
    [row[clave], Number(row.unidadesRegaloModif), row.concepto].join();
  const texts = new Set(rows.map(textOf));
  return (row) => texts.has(textOf(row));
}

/**
 * Returns how many rows will be settled. The user should know that this includes rows hidden by the filter.
 */
export function alcanceDe(total: number, visibleCount: number): string {
  const scope = total === 1 ? 'Se liquidará 1 línea' : `Se liquidarán ${total} líneas`;
  const hidden = total - visibleCount;
  if (!hidden) return scope;
  const oculta = hidden === 1 ? 'oculta' : 'ocultas';
  return `${scope}: ${visibleCount} a la vista y ${hidden} ${oculta} por el filtro`;
}

/** Returns the rows that match the filters. If months are selected, the rows are sorted by month. */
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
