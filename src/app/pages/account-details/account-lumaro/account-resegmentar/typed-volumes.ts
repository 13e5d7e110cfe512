import { Injectable } from '@angular/core';
import type { ResegmentacionLumaro } from '../../../../models/resegmentation';
import { Drafts } from '../../../../services/drafts';

type Line = ResegmentacionLumaro;

/** By their products: the lines whose volume was typed, and those that were added. */
export type TypedLines = Record<string, Line>;

/** What the user has typed at each point of sale and the org does not have, also while he is elsewhere. */
@Injectable({ providedIn: 'root' })
export class TypedVolumes extends Drafts<TypedLines> {}

/**
 * The list of the org with what was typed over it. What it lacks stands at the end as new: it was added here, or
 * others have taken it away since.
 */
export function withTyped(held: Line[], typed: Partial<TypedLines>): Line[] {
  const known = new Set(held.map(({ idProducto }) => idProducto));
  const added = Object.values(typed).flatMap((line) =>
    line && !known.has(line.idProducto) ? { ...line, id: '' } : [],
  );
  const changed = held.map((line) => ({
    ...line,
    volEstimado: typed[line.idProducto]?.volEstimado ?? line.volEstimado,
  }));
  return [...changed, ...added];
}

/** What was typed and is in the list of the org as well. */
export const heldAlready = (held: Line[], typed: Partial<TypedLines>): Partial<TypedLines> =>
  Object.fromEntries(
    held.flatMap(({ idProducto, volEstimado }) => {
      const line = typed[idProducto];
      return line?.volEstimado === volEstimado ? [[idProducto, line]] : [];
    }),
  );
