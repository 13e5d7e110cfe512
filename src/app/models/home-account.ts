import type { AccountFacts } from './account-facts';

/**
 * An account in the lists of the home page. The figures about its sales and its assortment, such as
 * `cumplimientoPicos`, are null except in the list of the week's visits.
 */
export interface homeAccount extends AccountFacts {
  /**
   * In the list of the week's visits, the day of the visit. In other lists, the day on which the account was
   * registered.
   */
  fecha: string;
  /** Churn rate of the point of sale, in percent. */
  tasaDeFuga: number | null;
  /** Name of the front, which users see instead of its code. */
  frenteValue: string;
  /** Name of the execution, which users see instead of its code. */
  ejecucionValue: string;
  diferenciaAcVentaActualYAnterior: number | null;
  acumuladoAcVentaAnioActual: number | null;
  cumplimientoPicos: number | null;
  /** Whether the user has selected the account in the list, to merge it with its duplicates. */
  value: boolean;
}
