import type { Account, DistribuidorPreferente } from '../../../models/account';
import type { Alerta } from '../../../models/alert';

/** Alert with the related records that its card shows. */
export interface AlertRow {
  /** Stored record, not a copy. */
  alerta: Alerta;
  /** Undefined if the point of sale isn't assigned to the user. */
  pdv?: Account;
  /** Label of the objective that a visit planned from the alert gets. */
  objetivo: string;
  distribuidor?: DistribuidorPreferente;
}
