import type { AccountFacts } from './account-facts';

/** An account as the lists of the home page show it. */
export interface homeAccount extends AccountFacts {
  /** Day of the visit, in the week's list; elsewhere of the sign-up. */
  fecha: string;
  /** Churn rate in percent. */
  tasaDeFuga: number | null;
  /** Labels of two codes. */
  frenteValue: string;
  ejecucionValue: string;

  /** Figures that are asked for the week's list only. */
  diferenciaAcVentaActualYAnterior: number | null;
  acumuladoAcVentaAnioActual: number | null;
  cumplimientoPicos: number | null;

  /** Marked for merging. */
  value: boolean;
}
