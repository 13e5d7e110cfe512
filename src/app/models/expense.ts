import type { DistribuidorLumaro } from './resegmentation';

/** Values in the form for a new exceptional expense. */
export class GastoExcepcional {
  importe = '';
  detalle = '';
  concepto = '';
  idDistribuidor = '';
  tipoGasto = '';
  /** State of the exceptional expense, an `ExpenseState` value. */
  estado?: string;
}

/**
 * States of an exceptional expense. Only in the state `New` can the user change how the amount is distributed
 * over products.
 */
export enum ExpenseState {
  Validated = '1',
  Sent = '3',
  New = '6',
}

/** An exceptional expense that the org has stored. */
export interface ListedExpense extends Omit<GastoExcepcional, 'importe'>, DistribuidorLumaro {
  id: string;
  importe: number;
  estado: string;
  nombreUsuarioAprobador: string | null;
  fechaAprobacion: string | null;
  comentariosAprobador: string | null;
}

type Texts = 'id' | 'idProducto' | 'codigoProducto' | 'descripcionProducto' | 'envaseProducto';
type Numbers =
  /** Volume of the product. */
  | 'volumenAc'
  /** The product's share of the exceptional expense, as stored in the org. */
  | 'repartoOriginal'
  /** The product's share of the exceptional expense, as changed by the user. */
  | 'repartoModif';

/**
 * Line of an exceptional expense: one product and its share of the amount. A line that the user has just
 * added has an empty ID and no share yet.
 */
export type GastoExcepcionalDetalle = Record<Texts, string> &
  Partial<Record<Numbers, number | null>>;
