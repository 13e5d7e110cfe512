import type { DistribuidorLumaro } from './resegmentation';

/** A new expense, as its form fills it. */
export class GastoExcepcional {
  importe = '';
  detalle = '';
  concepto = '';
  idDistribuidor = '';
  tipoGasto = '';
  /** An `ExpenseState`. */
  estado?: string;
}

/** The distribution of an expense may be edited while it is new. */
export enum ExpenseState {
  Validated = '1',
  Sent = '3',
  New = '6',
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

type Texts = 'id' | 'idProducto' | 'codigoProducto' | 'descripcionProducto' | 'envaseProducto';
/** The product's volume, and its share of the amount: as the org has it, and as the user set it. */
type Numbers = 'volumenAc' | 'repartoOriginal' | 'repartoModif';

/** A product's part in an expense. A line added on the tablet has an empty id, and no share at first. */
export type GastoExcepcionalDetalle = Record<Texts, string> & Partial<Record<Numbers, number>>;
