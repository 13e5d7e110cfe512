import { inject, Injectable } from '@angular/core';
import type { Ruta } from '../../models/route';
import { isRefused } from '../../services/org/apex.service';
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

/** Saves the route that the user is editing. The org's service takes a whole route and returns no IDs. */
@Injectable()
export class RouteSavingService {
  private readonly routes = inject(WeeklyRoutesService);
  private readonly drafts = inject(RouteDraftsService);
  private draft!: RouteDraft;

  /** Returns a copy of the user's route, or a new one, with the unsaved changes. */
  open(id: string): Ruta {
    this.draft = this.drafts.open(id);
    return this.draft.ruta;
  }

  /** Returns the current route again, unless the user has discarded its changes on another page. */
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

  /** Removes a line that the org has deleted, so that it doesn't count as an unsaved change. */
  noteLineDeleted(id: string): void {
    const { originalRoute } = this.draft;
    originalRoute.rutasPdv = originalRoute.rutasPdv.filter(({ idRutaPdv }) => idRutaPdv !== id);
  }

  /**
   * Saves the route. It also receives changes from other tablets, and the IDs that the org has
   * given it, if these can be read.
   */
  save(ruta: Ruta): Promise<void> {
    // The user may have left the page during a save and returned. Without waiting, a new
    // route would be created twice.
    const previous = this.draft.currentSave?.catch(() => undefined) ?? Promise.resolve();
    this.draft.currentSave = previous.then(() => this.send(ruta));
    return this.draft.currentSave;
  }

  private async send(ruta: Ruta): Promise<void> {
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
      if (!hasAllIds(ruta)) await this.readSavedRoute(ruta, previousRoutes).catch(console.error);
    } catch (error) {
      if (isRefused(error)) throw error;
      // After a lost response, the org may still have saved the route.
      const storedRoutes = await this.readSavedRoute(ruta, previousRoutes).catch(() => []);
      if (!isSaved(ruta, storedRoutes)) throw error;
    }
    this.drafts.noteSaved(draft);
  }

  private async readSavedRoute(ruta: Ruta, previousRoutes: Ruta[]): Promise<Ruta[]> {
    const storedRoutes = await this.routes.read();
    // A browser may have sent a new route more than once. Its duplicates have the same
    // content, and didn't exist before.
    const duplicates = ruta.idRuta ? [] : copiesOf(ruta, storedRoutes, previousRoutes).slice(1);
    this.assignIds(ruta, storedRoutes);
    for (const { idRuta } of duplicates) await this.routes.deleteRoute(idRuta);
    return storedRoutes;
  }

  /** Finds the sent route in the org, and sets the IDs of the edited route and its lines. */
  private assignIds(ruta: Ruta, storedRoutes: Ruta[]): void {
    const { draft } = this;
    if (!draft.unconfirmedSave) return;
    const { ruta: sentRoute, lines, previousRoutes } = draft.unconfirmedSave;
    sentRoute.idRuta ||= copiesOf(sentRoute, storedRoutes, previousRoutes)[0]?.idRuta ?? '';
    ruta.idRuta = sentRoute.idRuta;
    copyIds(sentRoute, storedRoutes);
    for (const [index, line] of lines.entries())
      line.idRutaPdv ||= sentRoute.rutasPdv[index].idRutaPdv;
    // Later changes are compared with the route that the org has accepted.
    if (isSaved(sentRoute, storedRoutes)) draft.originalRoute = structuredClone(sentRoute);
    // Add the new lines, so that the org also deletes them if the user removes them now.
    const knownIds = new Set([
      '',
      ...draft.originalRoute.rutasPdv.map(({ idRutaPdv }) => idRutaPdv),
    ]);
    draft.originalRoute.rutasPdv.push(
      ...sentRoute.rutasPdv.filter(({ idRutaPdv }) => !knownIds.has(idRutaPdv)),
    );
  }
}
