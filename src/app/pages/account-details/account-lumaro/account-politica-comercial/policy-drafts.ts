import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';
import { isUnsaved } from './unsaved-lines';

export interface PolicyDraft {
  /** Lines with the user's changes. */
  lines: PoliticaComercialSF[];
  /** Lines as they were last read from the org. */
  originalLines: PoliticaComercialSF[];
  /** New lines that were sent. If the response was lost, the org may have created them. */
  sentLines?: PoliticaComercialSF[];
  /** Comment of an approval request that has not succeeded yet. */
  comment: string;
}

/** Unsaved commercial policies by point of sale. They are kept while the user visits other pages. */
@Injectable({ providedIn: 'root' })
export class PolicyDrafts extends EditDrafts<PolicyDraft> {
  private readonly describeDraft = inject(AccountDataService).draftDescriber('Política comercial');

  protected override describe = (id: string, draft: Partial<PolicyDraft>) =>
    draft.comment || isUnsaved(draft) ? this.describeDraft(id) : undefined;
}
