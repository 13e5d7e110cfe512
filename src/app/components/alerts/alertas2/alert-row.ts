import type { Account, DistribuidorPreferente } from '../../../models/account';
import type { Alerta } from '../../../models/alert';

/** Alert with the related records that its card shows, such as the point of sale. */
export interface AlertRow {
  /** Alert from the in-memory store, not a copy. */
  alerta: Alerta;
  /** Point of sale of the alert. Undefined if the point of sale isn't assigned to the user. */
  pdv?: Account;
  /** Label of the objective that a visit gets if it is planned from the alert. */
  objetivo: string;
  distribuidor?: DistribuidorPreferente;
}
