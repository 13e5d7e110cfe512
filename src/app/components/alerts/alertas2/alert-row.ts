import type { Account, DistribuidorPreferente } from '../../../models/account';
import type { Alerta } from '../../../models/alert';

/** An alert with what its card shows of the records around it. */
export interface AlertRow {
  /** The stored record itself. */
  alerta: Alerta;
  /** None, when the point of sale is not one of the user's. */
  pdv?: Account;
  /** What a visit made from the alert is for, as the user reads it. */
  objetivo: string;
  distribuidor?: DistribuidorPreferente;
}
