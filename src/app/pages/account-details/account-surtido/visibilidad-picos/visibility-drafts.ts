import { inject, Injectable } from '@angular/core';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';
import type { ElementStates } from './visibility-lists';

/**
 * Unsaved changes to the lists of brand elements, by the ID of the point of sale. They are kept when the user
 * leaves the page.
 */
@Injectable({ providedIn: 'root' })
export class VisibilityDrafts extends EditDrafts<ElementStates> {
  protected override describe = inject(AccountDataService).draftDescriber('Propuesta de valor');
}
