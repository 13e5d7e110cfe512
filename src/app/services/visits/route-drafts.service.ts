import { inject, Injectable } from '@angular/core';
import type { PendingDraft } from '../../models/pending-change';
import { routeOf, type Ruta, type RutaPdv } from '../../models/route';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { WeeklyRoutesService } from './weekly-routes.service';

/** Weekly route that the user is editing, with its unsaved changes. */
export interface RouteDraft {
  ruta: Ruta;
  /** Route as it was in the org when the user opened or last saved it. */
  originalRoute: Ruta;
  unconfirmedSave?: UnconfirmedSave;
  /** Resolves when the current save of the route has ended, even if it has failed. */
  currentSave?: Promise<void>;
}

/** Route that was sent to the org. Kept until it is known whether the org has saved the route. */
interface UnconfirmedSave {
  ruta: Ruta;
  /**
   * Lines of the edited route that were sent, in the order of the request. New lines get their IDs when the
   * org has saved the route, even if the user has changed these lines since.
   */
  lines: RutaPdv[];
  /** Lines that the org had and that the user has removed. The org may keep them when it saves the route. */
  removedLines: RutaPdv[];
  /**
   * Routes that the org had before the new or changed route was first sent. If the response is lost, a route
   * that isn't among them is the one that the org has created.
   */
  previousRoutes: Ruta[];
}

/** Unsaved changes to weekly routes. The key is the ID of the route, which is empty for a new route. */
@Injectable({ providedIn: 'root' })
export class RouteDraftsService extends NewRecordDrafts<RouteDraft> {
  /**
   * Resolves when all running saves of routes have ended, including the deletion of removed lines. Also waits
   * for saves whose draft was discarded since.
   */
  runningSaves: Promise<void> = Promise.resolve();

  private readonly routes = inject(WeeklyRoutesService);

  protected override describe = (_id: string, draft: RouteDraft): PendingDraft | undefined => {
    const { ruta, originalRoute } = draft;
    const name = ruta.nombreRuta.trim() || originalRoute.nombreRuta || 'Sin nombre';
    return this.hasChanges(draft) ? { object: 'Ruta', name, isNew: !ruta.idRuta } : undefined;
  };

  override clear(): void {
    super.clear();
    // Don't let the next user wait for the saves of the previous one.
    this.runningSaves = Promise.resolve();
  }

  /** Whether the route has unsaved changes. */
  hasUnsavedChanges(id: string): boolean {
    return this.hasChanges(this.records.get(id));
  }

  hasChanges(draft?: RouteDraft): boolean {
    return !!draft && JSON.stringify(draft.ruta) !== JSON.stringify(draft.originalRoute);
  }

  /**
   * Returns the route with the user's unsaved changes. If there are none, returns the latest version from the
   * org.
   */
  open(id: string): RouteDraft {
    if (this.records.has(id) && !this.hasUnsavedChanges(id)) this.end(id);
    // If another user has deleted the route, its page shows an empty new route instead.
    if (id && !this.records.has(id) && !this.routes.find(id)) return this.open('');
    return this.of(id, () => {
      const originalRoute = this.routes.find(id) ?? routeOf();
      return { originalRoute, ruta: structuredClone(originalRoute) };
    });
  }

  /**
   * Updates the draft after the org has saved the route. The draft of a new route is then stored under the ID
   * that the org has given the route.
   */
  noteSaved(draft: RouteDraft): void {
    draft.unconfirmedSave = undefined;
    if (!this.includes(draft)) return;
    this.discard(draft);
    this.of(draft.ruta.idRuta, () => draft);
  }

  /** Whether the draft still exists. Returns false if it was discarded. */
  includes(draft: RouteDraft): boolean {
    return [...this.records.values()].includes(draft);
  }

  discard(draft: RouteDraft): void {
    for (const [id, one] of this.records) if (one === draft) this.end(id);
  }
}
