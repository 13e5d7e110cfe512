import { Injectable } from '@angular/core';
import { Drafts } from '../../../../services/drafts';
import type { Switches } from './visibility-lists';

/** What the user has switched at each point of sale and not saved, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class SwitchedElements extends Drafts<Switches> {}
