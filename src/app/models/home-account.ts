import type { AccountFacts } from './account-facts';

/** An account in the lists of the home page. */
export interface homeAccount extends AccountFacts {
  /**
   * In the list of the week's visits, the day of the visit. In other lists, the day on which the account was
   * registered.
   */
  fecha: string;
  /** Churn rate of the point of sale, in percent. */
  tasaDeFuga: number | null;
  /** Names of the front and of the execution, for display in place of their codes. */
  frenteValue: string;
  ejecucionValue: string;

  /** Sales and assortment data. Velmo only fetches them for the list of the week's visits. */
  diferenciaAcVentaActualYAnterior: number | null;
  acumuladoAcVentaAnioActual: number | null;
  cumplimientoPicos: number | null;

  /** Whether the user has selected the account in the list, to merge it with its duplicates. */
  value: boolean;
}
