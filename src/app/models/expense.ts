import type { DistribuidorLumaro } from './resegmentation';

/** A new expense, as its form fills it. */
export class GastoExcepcional {
  importe = '';
  detalle = '';
  concepto = '';
  idDistribuidor = '';
  tipoGasto = '';
  /** "6" while the distribution may be edited, "3" once it was sent, "1" when it was validated. */
  estado?: string;
}

/** An expense that the org holds. */
export interface ListedExpense extends Omit<GastoExcepcional, 'importe'>, DistribuidorLumaro {
  id: string;
  importe: number;
  estado: string;
  nombreUsuarioAprobador: string | null;
  fechaAprobacion: string | null;
  comentariosAprobador: string | null;
}

/** A line added on the tablet has an empty id. */
const texts = [
  'id',
  'idProducto',
  'codigoProducto',
  'descripcionProducto',
  'envaseProducto',
] as const;
/** The product's volume, and its share of the amount: as proposed, and as the user set it. */
const numbers = ['volumenAc', 'repartoOriginal', 'repartoModif'] as const;

/** The fields of a distribution line in the org. */
export const lineFields = [...texts, ...numbers];

/** A product's part in an expense. */
export type GastoExcepcionalService = Record<(typeof texts)[number], string> &
  Partial<Record<(typeof numbers)[number], number>>;

/** The same line on the screen, where it can be ticked. */
export type GastoExcepcionalDetalle = GastoExcepcionalService & { seleccionado?: boolean };
