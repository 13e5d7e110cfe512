import { Injectable } from '@angular/core';
import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import type { Waiting } from '../../../../models/pending-change';
import { Drafts } from '../../../../services/drafts';

/** The lines of each expense that the user has changed or added and not saved, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class ChangedShares extends Drafts<{ lines: GastoExcepcionalDetalle[] }> {
  protected override describe = (): Waiting => ({ object: 'Reparto de un gasto', name: '' });
}
