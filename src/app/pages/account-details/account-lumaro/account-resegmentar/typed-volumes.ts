import { inject, Injectable } from '@angular/core';
import type { ResegmentacionLumaro } from '../../../../models/resegmentation';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { Drafts } from '../../../../services/saving/drafts';

type Line = ResegmentacionLumaro;

/** By their products: the lines whose volume was typed, and those that were added. */
type TypedLines = Record<string, Line>;

/** What the user has typed at each point of sale and the org does not have, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class TypedVolumes extends Drafts<TypedLines> {
  protected override describe = inject(AccountDataService).waitingFor('Resegmentación');
}

/** What was typed and is in the list of the org as well. */
export const heldAlready = (held: Line[], typed: Partial<TypedLines>): Partial<TypedLines> =>
  Object.fromEntries(
    held.flatMap(({ idProducto, volEstimado }) => {
      const line = typed[idProducto];
      return line?.volEstimado === volEstimado ? [[idProducto, line]] : [];
    }),
  );
