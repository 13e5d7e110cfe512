import { inject, Injectable } from '@angular/core';
import type { ResegmentacionLumaro } from '../../../../models/resegmentation';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { EditDrafts } from '../../../../services/saving/edit-drafts';

type Line = ResegmentacionLumaro;

/** Changed and added lines by product ID. */
type LinesByProduct = Record<string, Line>;

/** Unsaved volumes by point of sale. They are kept while the user visits other pages. */
@Injectable({ providedIn: 'root' })
export class VolumeDrafts extends EditDrafts<LinesByProduct> {
  protected override describe = inject(AccountDataService).draftDescriber('Resegmentación');
}

/** Returns the typed lines whose volume the org already has. */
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
