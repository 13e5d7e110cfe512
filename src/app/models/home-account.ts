import type { AccountFacts } from './account-facts';

/** An account as the lists of the home page show it. */
export interface homeAccount extends AccountFacts {
  /** Day of the visit in the list of the week. In other lists, registration date of the account. */
  fecha: string;
  /** Churn rate in percent. */
  tasaDeFuga: number | null;
  /** Labels of the codes for front and execution. */
  frenteValue: string;
  ejecucionValue: string;

  /** Figures that only the list of the week requests. */
  diferenciaAcVentaActualYAnterior: number | null;
  acumuladoAcVentaAnioActual: number | null;
  cumplimientoPicos: number | null;

  /** Whether the user has marked the account as a duplicate. */
  value: boolean;
}
