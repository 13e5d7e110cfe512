import type { Account } from '../../models/account';
import type { RecurrenciaVisitaDistribuidor } from '../../models/distributor-recurrence';

/**
 * Lists of the carousel: accounts with reminders, recurring and virtual visits, clients without a visit, or
 * distributors.
 */
export type CarouselMode = 'critica' | 'recurrencia' | 'cliente' | 'recurrenciaDistribuidor';

export interface OutletEntry {
  cuenta: Account;
  /** Whether the visit takes place remotely. */
  esVirtual: boolean;
}

export interface DistributorEntry {
  distribuidor: RecurrenciaVisitaDistribuidor;
}

/** Point of sale or distributor that a card of the carousel proposes for a visit. */
export type CarouselEntry = OutletEntry | DistributorEntry;
