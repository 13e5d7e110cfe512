import type { DistribuidorLumaro } from './resegmentation';

/** Data of the form for a new expense. */
export class GastoExcepcional {
  importe = '';
  detalle = '';
  concepto = '';
  idDistribuidor = '';
  tipoGasto = '';
  /** State of the expense, an `ExpenseState` value. */
  estado?: string;
}

/** States of an expense. Its distribution over products can only be edited while it is new. */
export enum ExpenseState {
  Validated = '1',
  Sent = '3',
  New = '6',
}

/** An expense that is stored in the org. */
export interface ListedExpense extends Omit<GastoExcepcional, 'importe'>, DistribuidorLumaro {
  id: string;
  importe: number;
  estado: string;
  nombreUsuarioAprobador: string | null;
  fechaAprobacion: string | null;
  comentariosAprobador: string | null;
}

type Texts = 'id' | 'idProducto' | 'codigoProducto' | 'descripcionProducto' | 'envaseProducto';
/** Volume of the product, its share of the expense in the org, and its share as edited by the user. */
type Numbers = 'volumenAc' | 'repartoOriginal' | 'repartoModif';

/** Share of one product in an expense. A line added on the tablet has an empty ID and no share at first. */
export type GastoExcepcionalDetalle = Record<Texts, string> & Partial<Record<Numbers, number>>;
