import { inject, Injectable } from '@angular/core';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { Drafts } from '../../../../services/saving/drafts';
import type { Switches } from './visibility-lists';

/**
 * Unsaved changes to the visibility lists by point of sale. They are kept while the user visits other pages.
 */
@Injectable({ providedIn: 'root' })
export class SwitchedElements extends Drafts<Switches> {
  protected override describe = inject(AccountDataService).waitingFor('Propuesta de valor');
}
