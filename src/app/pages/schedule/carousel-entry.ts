import type { Account } from '../../models/account';
import type { RecurrenciaVisitaDistribuidor } from '../../models/distributor-recurrence';

/** Who is proposed for a visit: reminders, due visits, clients without a visit, or due distributors. */
export type CarouselMode = 'critica' | 'recurrencia' | 'cliente' | 'recurrenciaDistribuidor';

export interface OutletEntry {
  cuenta: Account;
  /** The visit is to be made from afar. */
  esVirtual: boolean;
}

export interface DistributorEntry {
  distribuidor: RecurrenciaVisitaDistribuidor;
}

/** What a card of the carousel stands for. */
export type CarouselEntry = OutletEntry | DistributorEntry;
