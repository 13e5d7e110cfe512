import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { Drafts } from '../../../../services/drafts';

export interface NegotiatedPolicy {
  /** The lines as the user has changed them, and as the org had them then. */
  lines: PoliticaComercialSF[];
  held: PoliticaComercialSF[];
  /** With which he has asked for their approval. */
  comment: string;
}

/** What the user is negotiating at each point of sale and has not saved, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class NegotiatedPolicies extends Drafts<NegotiatedPolicy> {
  protected override describe = inject(AccountDataService).waitingFor('Política comercial');
}
