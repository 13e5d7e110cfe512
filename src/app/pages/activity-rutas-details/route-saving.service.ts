import { inject, Injectable } from '@angular/core';
import type { Ruta } from '../../models/route';
import { isRefused } from '../../services/org/apex.service';
import { Stores } from '../../services/screen/stores';
import { ChangedElsewhere } from '../../services/utils/messages';
import { RouteDraftsService, type RouteDraft } from '../../services/visits/route-drafts.service';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import {
  copiesOf,
  hasAllIds,
  isSaved,
  mergeChanges,
  copyIds,
  resolveHourConflicts,
} from './route-rules';

/**
 * Saves the route that the user is editing. The org's service replaces the whole route. Its response has no
 * IDs for the new route and its lines, so these are read afterwards.
 */
@Injectable()
export class RouteSavingService {
  private readonly routes = inject(WeeklyRoutesService);
  private readonly drafts = inject(RouteDraftsService);
  private readonly stores = inject(Stores);
  private draft!: RouteDraft;

  /**
   * Returns a copy of a route with the user's unsaved changes. If the ID is empty, the route is a new one.
   */
  open(id: string): Ruta {
    this.draft = this.drafts.open(id);
    return this.draft.ruta;
  }

  /**
   * Returns the route when the user comes back to the editor. If the user has meanwhile discarded the changes
   * on another page, returns the route without them.
   */
  reopen(): Ruta {
    const { draft } = this;
    return this.drafts.includes(draft) ? draft.ruta : this.open(draft.ruta.idRuta);
  }

  get isUnsaved(): boolean {
    return this.drafts.hasChanges(this.draft);
  }

  discard(): void {
    this.drafts.discard(this.draft);
  }

  /**
   * Removes a line from the original route after the org has deleted the line. Otherwise, the missing line
   * would count as an unsaved change.
   */
  noteLineDeleted(id: string): void {
    const { originalRoute } = this.draft;
    originalRoute.rutasPdv = originalRoute.rutasPdv.filter(({ idRutaPdv }) => idRutaPdv !== id);
  }

  /** Saves the route. Resolves when the org has accepted it. Adds changes from other tablets to `ruta`. */
  async save(ruta: Ruta): Promise<void> {
    const { draft } = this;
    // Wait for a running save, because the user may have left the page during the save and reopened it.
    // Otherwise, a new route would be created twice.
    const previousSave = draft.currentSave;
    const request = Promise.resolve(previousSave).then(() => this.send(ruta));
    draft.currentSave = this.stores
      .whileSaving(async () => this.finish(draft, ruta, await request))
      .catch(() => undefined);
    await request;
  }

  /**
   * Waits until a saved route and its lines have the IDs that the org has given to them. They have none if
   * the IDs can't be read.
   */
  async waitForIds(): Promise<void> {
    await this.draft.currentSave;
  }

  private async finish(draft: RouteDraft, ruta: Ruta, previousRoutes: Ruta[]): Promise<void> {
    // Compare later changes with the route that was sent, not with the draft, which the user may have changed
    // since.
    draft.originalRoute = draft.unconfirmedSave!.ruta;
    if (!hasAllIds(ruta)) await this.readSavedRoute(ruta, previousRoutes).catch(console.error);
    this.drafts.noteSaved(draft);
  }

  /** Sends the route, and returns the routes that the org had before. */
  private async send(ruta: Ruta): Promise<Ruta[]> {
    const { draft } = this;
    const previousRoutes = await this.routes.read();
    this.assignIds(ruta, previousRoutes);
    const storedRoute = previousRoutes.find(({ idRuta }) => idRuta === ruta.idRuta);
    if (storedRoute) {
      copyIds(ruta, previousRoutes);
      if (resolveHourConflicts(storedRoute, draft.originalRoute, ruta))
        throw new ChangedElsewhere(
          'Otra persona ha cambiado las horas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
          storedRoute,
        );
      Object.assign(ruta, mergeChanges(storedRoute, draft.originalRoute, ruta));
    }
    draft.unconfirmedSave = {
      ruta: structuredClone(ruta),
      lines: [...ruta.rutasPdv],
      previousRoutes: draft.unconfirmedSave?.previousRoutes ?? previousRoutes,
    };
    try {
      await this.routes.save(ruta);
    } catch (error) {
      if (isRefused(error)) throw error;
      // The org may have saved the route although its response was lost.
      const storedRoutes = await this.readSavedRoute(ruta, previousRoutes).catch(() => []);
      if (!isSaved(ruta, storedRoutes)) throw error;
    }
    return previousRoutes;
  }

  private async readSavedRoute(ruta: Ruta, previousRoutes: Ruta[]): Promise<Ruta[]> {
    const storedRoutes = await this.routes.read();
    // A browser may have sent a new route more than once. Keep the first route that the org has created from
    // it, and delete the others.
    const duplicates = ruta.idRuta ? [] : copiesOf(ruta, storedRoutes, previousRoutes).slice(1);
    this.assignIds(ruta, storedRoutes);
    for (const { idRuta } of duplicates) await this.routes.deleteRoute(idRuta);
    return storedRoutes;
  }

  /**
   * Finds the last sent route among the org's routes, and copies its IDs to the route that the user is
   * editing.
   */
  private assignIds(ruta: Ruta, storedRoutes: Ruta[]): void {
    const { draft } = this;
    if (!draft.unconfirmedSave) return;
    const { ruta: sentRoute, lines, previousRoutes } = draft.unconfirmedSave;
    sentRoute.idRuta ||= copiesOf(sentRoute, storedRoutes, previousRoutes)[0]?.idRuta ?? '';
    ruta.idRuta = sentRoute.idRuta;
    copyIds(sentRoute, storedRoutes);
    for (const [index, line] of lines.entries())
      line.idRutaPdv ||= sentRoute.rutasPdv[index].idRutaPdv;
    // From now on, a field counts as changed if it differs from the route that the org has accepted.
    if (isSaved(sentRoute, storedRoutes)) draft.originalRoute = structuredClone(sentRoute);
    // Also add new lines to the original route. If the user removes one of them later, the next save must
    // delete it in the org.
    const knownIds = new Set([
      '',
      ...draft.originalRoute.rutasPdv.map(({ idRutaPdv }) => idRutaPdv),
    ]);
    draft.originalRoute.rutasPdv.push(
      ...sentRoute.rutasPdv.filter(({ idRutaPdv }) => !knownIds.has(idRutaPdv)),
    );
  }
}
