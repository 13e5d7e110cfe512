import { inject, Injectable } from '@angular/core';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';
import type { ElementStates } from './visibility-lists';

/**
 * Unsaved changes to the visibility lists by point of sale. They are kept while the user visits other pages.
 */
@Injectable({ providedIn: 'root' })
export class VisibilityDrafts extends EditDrafts<ElementStates> {
  protected override describe = inject(AccountDataService).draftDescriber('Propuesta de valor');
}
