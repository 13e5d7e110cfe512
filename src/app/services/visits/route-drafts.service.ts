import { inject, Injectable } from '@angular/core';
import type { PendingDraft } from '../../models/pending-change';
import { routeOf, type Ruta, type RutaPdv } from '../../models/route';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { WeeklyRoutesService } from './weekly-routes.service';

/** Weekly route that the user is editing. */
export interface RouteDraft {
  ruta: Ruta;
  /** Route as it was in the org when the user opened or last saved it. */
  originalRoute: Ruta;
  unconfirmedSave?: UnconfirmedSave;
  /** Resolves when the current save has ended. */
  currentSave?: Promise<void>;
}

/** Route as it was sent, which is kept until the org's response is known. */
interface UnconfirmedSave {
  ruta: Ruta;
  /**
   * Lines on the screen that belong to the sent ones, in the same order. The user may change them before a
   * retry.
   */
  lines: RutaPdv[];
  /** Routes that the user had before the first attempt to send this one. */
  previousRoutes: Ruta[];
}

/** Unsaved changes to routes, by the route's ID. A new route has an empty ID. */
@Injectable({ providedIn: 'root' })
export class RouteDraftsService extends NewRecordDrafts<RouteDraft> {
  private readonly routes = inject(WeeklyRoutesService);

  protected override describe = (draft: RouteDraft): PendingDraft | undefined => {
    const { ruta, originalRoute } = draft;
    const name = ruta.nombreRuta.trim() || originalRoute.nombreRuta || 'Sin nombre';
    return this.hasChanges(draft) ? { object: 'Ruta', name, isNew: !ruta.idRuta } : undefined;
  };

  /** Whether the route has unsaved changes. */
  hasUnsavedChanges(id: string): boolean {
    return this.hasChanges(this.records.get(id));
  }

  hasChanges(draft?: RouteDraft): boolean {
    return !!draft && JSON.stringify(draft.ruta) !== JSON.stringify(draft.originalRoute);
  }

  /** Returns the route as the user left it. Without unsaved changes, it is the org's current one. */
  open(id: string): RouteDraft {
    if (this.records.has(id) && !this.hasUnsavedChanges(id)) this.end(id);
    // If another user has deleted the route, its page shows a new one.
    if (id && !this.records.has(id) && !this.routes.find(id)) return this.open('');
    return this.of(id, () => {
      const originalRoute = this.routes.find(id) ?? routeOf();
      return { originalRoute, ruta: structuredClone(originalRoute) };
    });
  }

  /**
   * Notes that the draft was saved. Further changes to a new route belong to the ID that the org has given
   * it.
   */
  noteSaved(draft: RouteDraft): void {
    // The user may have changed the route since it was sent.
    draft.originalRoute = draft.unconfirmedSave!.ruta;
    draft.unconfirmedSave = undefined;
    if (!this.includes(draft)) return;
    this.discard(draft);
    this.of(draft.ruta.idRuta, () => draft);
  }

  /** Whether the draft still exists. */
  includes(draft: RouteDraft): boolean {
    return [...this.records.values()].includes(draft);
  }

  discard(draft: RouteDraft): void {
    for (const [id, one] of this.records) if (one === draft) this.end(id);
  }
}
