import { inject, Injectable } from '@angular/core';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { Drafts } from '../../../../services/saving/drafts';
import type { Switches } from './visibility-lists';

/** What the user has switched at each point of sale and not saved, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class SwitchedElements extends Drafts<Switches> {
  protected override describe = inject(AccountDataService).waitingFor('Propuesta de valor');
}
