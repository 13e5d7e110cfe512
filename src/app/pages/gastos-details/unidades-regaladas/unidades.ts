import { rounded } from '../../../services/utils/numbers';
import type { FiltrosLiquidacion } from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';

/** Under it a row has its key. As a symbol it stays on the tablet: the row goes back to the org as it came. */
export const clave = Symbol('clave');

/** Units of one material that a distributor has given a point of sale for free. */
export interface UnidadesRegaladas {
  [clave]: string;
  codigoDistribuidor: string;
  nombreDistribuidor: string;
  codigoPdv: string;
  nombrePdv: string;
  codigoProducto: string;
  descripcionProducto: string;
  envaseProducto: string;
  /** In euros, for all of them. */
  tarifaxUnidad: number | null;
  /** As proposed: no more can be settled. */
  unidadesRegaloOriginal: number;
  /** To be settled. */
  unidadesRegaloModif: number;
  concepto: string;
  /** "01" to "12". */
  mesTrasmision: string;
  mesLiquidacion: string;
}

/**
 * Gives each row a key that it has again when it is read anew. Not every org sends ids: the key is all that neither
 * the user nor another proposal changes. Rows that are alike in that are counted.
 */
export function conClaves(rows: Omit<UnidadesRegaladas, typeof clave>[]): UnidadesRegaladas[] {
  const counts = new Map<string, number>();
  return rows.map((row) => {
    const { tarifaxUnidad, unidadesRegaloOriginal, unidadesRegaloModif, concepto, ...fixed } = row;
    const text = JSON.stringify(fixed);
    const count = counts.get(text) ?? 0;
    counts.set(text, count + 1);
    return { ...row, [clave]: `${text} ${count}` };
  });
}

/** In euros, what is settled of the proposed amount. */
export const importeDe = ({
  tarifaxUnidad,
  unidadesRegaloModif,
  unidadesRegaloOriginal,
}: Pick<UnidadesRegaladas, 'tarifaxUnidad' | 'unidadesRegaloModif' | 'unidadesRegaloOriginal'>) =>
  tarifaxUnidad && unidadesRegaloOriginal
    ? rounded((tarifaxUnidad * unidadesRegaloModif) / unidadesRegaloOriginal, 2)
    : tarifaxUnidad;

/** What a key tells of its row. */
export const filaDe = (key: string) =>
  JSON.parse(key.slice(0, key.lastIndexOf(' '))) as Partial<UnidadesRegaladas>;

/** Tells whether a row stands among these with the same units and concept. */
export function standsIn(rows: UnidadesRegaladas[]): (row: UnidadesRegaladas) => boolean {
  const textOf = (row: UnidadesRegaladas) =>
    [row[clave], Number(row.unidadesRegaloModif), row.concepto].join();
  const texts = new Set(rows.map(textOf));
  return (row) => texts.has(textOf(row));
}

/** A filter hides rows, but does not keep them from being settled. */
export function alcanceDe(total: number, shown: number): string {
  const scope = total === 1 ? 'Se liquidará 1 línea' : `Se liquidarán ${total} líneas`;
  const hidden = total - shown;
  if (!hidden) return scope;
  const oculta = hidden === 1 ? 'oculta' : 'ocultas';
  return `${scope}: ${shown} a la vista y ${hidden} ${oculta} por el filtro`;
}

/** Chosen months also put the rows in their order, from January on. */
export function filtrarUnidades<
  T extends Pick<UnidadesRegaladas, 'codigoPdv' | 'envaseProducto' | 'mesLiquidacion'>,
>(rows: T[], { pdv, envase, meses }: FiltrosLiquidacion): T[] {
  const found = rows.filter(
    ({ codigoPdv, envaseProducto }) =>
      (!pdv || `${codigoPdv}` === pdv) && (!envase || envaseProducto === envase),
  );
  if (!meses.length) return found;
  return [...meses]
    .sort()
    .flatMap((mes) => found.filter(({ mesLiquidacion }) => Number(mesLiquidacion) === Number(mes)));
}
