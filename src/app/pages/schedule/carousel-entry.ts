import type { Account } from '../../models/account';
import type { RecurrenciaVisitaDistribuidor } from '../../models/distributor-recurrence';

/**
 * Lists that the carousel can show: points of sale with a visit reminder (`critica`), with a recurring or
 * virtual visit (`recurrencia`) or without any visit so far (`cliente`), or recurring visits to distributors.
 */
export type CarouselMode = 'critica' | 'recurrencia' | 'cliente' | 'recurrenciaDistribuidor';

export interface OutletEntry {
  cuenta: Account;
  /** Whether the visit takes place remotely instead of at the point of sale. */
  esVirtual: boolean;
}

export interface DistributorEntry {
  distribuidor: RecurrenciaVisitaDistribuidor;
}

/** Point of sale or distributor that a card of the carousel proposes for a visit. */
export type CarouselEntry = OutletEntry | DistributorEntry;
