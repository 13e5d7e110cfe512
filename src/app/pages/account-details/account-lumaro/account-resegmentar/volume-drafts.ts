import { inject, Injectable } from '@angular/core';
import type { ResegmentacionLumaro } from '../../../../models/resegmentation';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';

type Line = ResegmentacionLumaro;

/** Expected volumes that the user has changed or added, by product ID. */
type LinesByProduct = Record<string, Line>;

/** Unsaved expected volumes, by the ID of the point of sale. They are kept when the user leaves the page. */
@Injectable({ providedIn: 'root' })
export class VolumeDrafts extends EditDrafts<LinesByProduct> {
  protected override describe = inject(AccountDataService).draftDescriber('Resegmentación');
}

/**
 * Returns the changed volumes that no longer need to be saved, because the org already has the same volumes.
 */
export const alreadySaved = (
  orgLines: Line[],
  unsavedLines: Partial<LinesByProduct>,
): Partial<LinesByProduct> =>
  Object.fromEntries(
    orgLines.flatMap(({ idProducto, volEstimado }) => {
      const line = unsavedLines[idProducto];
      return line?.volEstimado === volEstimado ? [[idProducto, line]] : [];
    }),
  );
