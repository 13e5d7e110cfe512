import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../../../models/policy';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';
import { isUnsaved } from './unsaved-lines';

export interface PolicyDraft {
  /** Policy lines with the user's changes. */
  lines: PoliticaComercialSF[];
  /** Policy lines as the org had them at the latest download. */
  originalLines: PoliticaComercialSF[];
  /** New policy lines that were sent to the org. If the response was lost, the org may have created them. */
  sentLines?: PoliticaComercialSF[];
  /** Comment that the user has typed for an approval request. Kept until the org has accepted the request. */
  comment: string;
}

/**
 * Unsaved changes to commercial policies, by the ID of the point of sale. They are kept when the user leaves
 * the page.
 */
@Injectable({ providedIn: 'root' })
export class PolicyDrafts extends EditDrafts<PolicyDraft> {
  private readonly describeDraft = inject(AccountDataService).draftDescriber('Política comercial');

  protected override describe = (id: string, draft: Partial<PolicyDraft>) =>
    draft.comment || isUnsaved(draft) ? this.describeDraft(id) : undefined;
}
