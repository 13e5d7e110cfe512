import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { Drafts } from '../../../../services/saving/drafts';
import { isUnsaved } from './unsaved-lines';

export interface NegotiatedPolicy {
  /** Lines with the user's changes. */
  lines: PoliticaComercialSF[];
  /** Lines as they were last read from the org. */
  held: PoliticaComercialSF[];
  /** New lines that were sent. If the response was lost, the org may have created them. */
  sent?: PoliticaComercialSF[];
  /** Comment of an approval request that has not succeeded yet. */
  comment: string;
}

/** Unsaved commercial policies by point of sale. They are kept while the user visits other pages. */
@Injectable({ providedIn: 'root' })
export class NegotiatedPolicies extends Drafts<NegotiatedPolicy> {
  private readonly waitingOf = inject(AccountDataService).waitingFor('Política comercial');

  protected override describe = (id: string, draft: Partial<NegotiatedPolicy>) =>
    draft.comment || isUnsaved(draft) ? this.waitingOf(id) : undefined;
}
