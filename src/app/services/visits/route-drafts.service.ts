import { inject, Injectable } from '@angular/core';
import type { Waiting } from '../../models/pending-change';
import { routeOf, type Ruta, type RutaPdv } from '../../models/route';
import { Begun } from '../saving/begun';
import { WeeklyRoutesService } from './weekly-routes.service';

/** A weekly route that the user is editing. */
export interface RouteDraft {
  ruta: Ruta;
  /** The route as it was in the org when the user opened or last saved it. */
  found: Ruta;
  sending?: Sending;
  /** Ends with the current save. */
  saving?: Promise<void>;
}

/** A route as it was sent. It is kept until the org's answer is known. */
interface Sending {
  ruta: Ruta;
  /** The lines on screen, in the same order. The user may change them before sending them again. */
  lines: RutaPdv[];
  /** The user's routes before the first attempt. */
  before: Ruta[];
}

/** Unsaved changes to routes, by the route's id. A new route has an empty id. */
@Injectable({ providedIn: 'root' })
export class RouteDraftsService extends Begun<RouteDraft> {
  private readonly routes = inject(WeeklyRoutesService);

  protected override describe = (draft: RouteDraft): Waiting | undefined => {
    const { ruta, found } = draft;
    const name = ruta.nombreRuta.trim() || found.nombreRuta || 'Sin nombre';
    return this.isWritten(draft) ? { object: 'Ruta', name, isNew: !ruta.idRuta } : undefined;
  };

  /** Whether the route has unsaved changes. */
  has(id: string): boolean {
    return this.isWritten(this.records.get(id));
  }

  isWritten(draft?: RouteDraft): boolean {
    return !!draft && JSON.stringify(draft.ruta) !== JSON.stringify(draft.found);
  }

  /** Returns the route as the user left it. Without unsaved changes, it is the org's current one. */
  open(id: string): RouteDraft {
    if (this.records.has(id) && !this.has(id)) this.end(id);
    // The page of a route that was deleted elsewhere becomes that of a new one.
    if (id && !this.records.has(id) && !this.routes.find(id)) return this.open('');
    return this.of(id, () => {
      const found = this.routes.find(id) ?? routeOf();
      return { found, ruta: structuredClone(found) };
    });
  }

  /** Further changes to a new route belong to the id that the org has given it. */
  noteSaved(draft: RouteDraft): void {
    // The user may have changed the route since it was sent.
    draft.found = draft.sending!.ruta;
    draft.sending = undefined;
    if (!this.isKept(draft)) return;
    this.discard(draft);
    this.of(draft.ruta.idRuta, () => draft);
  }

  /** Whether the draft has not been discarded. */
  isKept(draft: RouteDraft): boolean {
    return [...this.records.values()].includes(draft);
  }

  discard(draft: RouteDraft): void {
    for (const [id, one] of this.records) if (one === draft) this.end(id);
  }
}
