import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { Drafts } from '../../../../services/saving/drafts';
import { isUnsaved } from './unsaved-lines';

export interface NegotiatedPolicy {
  /** The lines as the user has changed them, and as the org had them then. */
  lines: PoliticaComercialSF[];
  held: PoliticaComercialSF[];
  /** New lines that have gone out: the org may have made them, and nobody knows. */
  sent?: PoliticaComercialSF[];
  /** With which he has asked for their approval. */
  comment: string;
}

/** What the user is negotiating at each point of sale and has not saved, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class NegotiatedPolicies extends Drafts<NegotiatedPolicy> {
  private readonly waitingOf = inject(AccountDataService).waitingFor('Política comercial');

  protected override describe = (id: string, draft: Partial<NegotiatedPolicy>) =>
    draft.comment || isUnsaved(draft) ? this.waitingOf(id) : undefined;
}
