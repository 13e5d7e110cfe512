import { inject, Injectable } from '@angular/core';
import type { Ruta, RutaPdv } from '../../models/route';
import { isRefused } from '../../services/org/apex.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { Stores } from '../../services/screen/stores';
import { ChangedElsewhere, withReason } from '../../services/utils/messages';
import { RouteDraftsService, type RouteDraft } from '../../services/visits/route-drafts.service';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import {
  addLines,
  copiesOf,
  hasAllIds,
  isSaved,
  mergeChanges,
  copyIds,
  resolveHourConflicts,
} from './route-rules';

/**
 * Saves the route that the user is editing. The org's service gets the whole route. Its response has no IDs for
 * new lines, and doesn't say whether the org has deleted the lines that the user has removed. In both cases, the
 * route is read again afterwards.
 */
@Injectable()
export class RouteSavingService {
  private readonly routes = inject(WeeklyRoutesService);
  private readonly drafts = inject(RouteDraftsService);
  private readonly notifications = inject(NotificationsService);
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

  /** Deletes a line in the org, even if it has a new ID there. */
  async deleteLine(linea: RutaPdv): Promise<void> {
    const { draft } = this;
    const { idRutaPdv: id } = linea;
    await this.routes.deleteLine(id);
    // `routes.deleteLine` also succeeds if the org no longer knows the ID. It has then read the routes again, so
    // look for the line's new ID.
    this.updateLineIds(draft.ruta, this.routes.list());
    if (linea.idRutaPdv !== id) return this.deleteLine(linea);
    // Remove the line from the original route, too. It would otherwise count as an unsaved change.
    const { originalRoute } = draft;
    originalRoute.rutasPdv = originalRoute.rutasPdv.filter(({ idRutaPdv }) => idRutaPdv !== id);
  }

  /** Saves the route. Resolves when the org has accepted it. Adds changes from other tablets to `ruta`. */
  async save(ruta: Ruta): Promise<void> {
    const { draft } = this;
    // Wait for a running save, because the user may have left the page during the save and reopened it.
    // Otherwise, a new route would be created twice.
    const previousSave = draft.currentSave;
    const request = Promise.resolve(previousSave).then(() => this.send(ruta));
    const currentSave = this.stores
      .whileSaving(async () => this.finish(draft, ruta, await request))
      .catch(() => undefined);
    draft.currentSave = currentSave;
    this.drafts.runningSaves = this.drafts.runningSaves.then(() => currentSave);
    await request;
  }

  /**
   * Waits until a saved route and its lines have the IDs that the org has given to them, and until removed lines
   * are deleted. If the IDs can't be read, new lines still have none.
   */
  async waitForIds(): Promise<void> {
    await this.draft.currentSave;
  }

  private async finish(draft: RouteDraft, ruta: Ruta, previousRoutes: Ruta[]): Promise<void> {
    const { ruta: sentRoute, removedLines } = draft.unconfirmedSave!;
    // Compare later changes with the route that was sent, not with the draft, which the user may have changed
    // since.
    draft.originalRoute = sentRoute;
    if (!hasAllIds(ruta) || removedLines.length) {
      const storedRoutes = await this.readSavedRoute(ruta, previousRoutes).catch(console.error);
      await this.deleteLines(draft, removedLines, storedRoutes);
    }
    this.drafts.noteSaved(draft);
  }

  /**
   * Deletes the lines that the user has removed, if the org still has them or `storedRoutes` is unknown. If that
   * fails, tells the user, and lets the next save remove them.
   */
  private async deleteLines(
    draft: RouteDraft,
    removedLines: RutaPdv[],
    storedRoutes: Ruta[] | void,
  ): Promise<void> {
    const storedLines = storedRoutes?.flatMap(({ rutasPdv }) => rutasPdv);
    const isStored = (line: RutaPdv) =>
      !storedLines || storedLines.some(({ idRutaPdv }) => idRutaPdv === line.idRutaPdv);
    const remainingLines = removedLines.filter(isStored);
    try {
      for (; remainingLines.length; remainingLines.shift())
        await this.routes.deleteLine(remainingLines[0].idRutaPdv);
    } catch (error) {
      console.error(error);
      addLines(draft.originalRoute, remainingLines);
      void this.notifications.showAlertAceptar(
        'Aviso',
        withReason(
          'Puede que los puntos de venta que ha quitado sigan en la ruta. Revísela y guárdela de nuevo.',
          error,
        ),
      );
    }
  }

  /** Sends the route, and returns the routes that the org had before. */
  private async send(ruta: Ruta): Promise<Ruta[]> {
    const { draft } = this;
    const previousRoutes = await this.routes.read();
    this.assignIds(ruta, previousRoutes);
    // If the response to the previous save was lost, the org may still have the lines that were removed.
    addLines(draft.originalRoute, draft.unconfirmedSave?.removedLines ?? []);
    const storedRoute = previousRoutes.find(({ idRuta }) => idRuta === ruta.idRuta);
    if (storedRoute) {
      this.updateLineIds(ruta, previousRoutes);
      if (resolveHourConflicts(storedRoute, draft.originalRoute, ruta))
        throw new ChangedElsewhere(
          'Otra persona ha cambiado las horas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
          storedRoute,
        );
      Object.assign(ruta, mergeChanges(storedRoute, draft.originalRoute, ruta));
      // If the org rejects the save, only the user's own changes still count as changes.
      draft.originalRoute = structuredClone(storedRoute);
    }
    const sentIds = new Set(ruta.rutasPdv.map(({ idRutaPdv }) => idRutaPdv));
    const removedLines =
      storedRoute?.rutasPdv.filter(({ idRutaPdv }) => !sentIds.has(idRutaPdv)) ?? [];
    draft.unconfirmedSave = {
      ruta: structuredClone(ruta),
      lines: [...ruta.rutasPdv],
      removedLines,
      previousRoutes: draft.unconfirmedSave?.previousRoutes ?? previousRoutes,
    };
    try {
      await this.routes.save(ruta);
    } catch (error) {
      if (isRefused(error)) throw error;
      // The org may have saved the route although its response was lost.
      const storedRoutes = await this.readSavedRoute(ruta, previousRoutes).catch(() => []);
      if (!isSaved(ruta, storedRoutes, removedLines)) throw error;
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
    const { ruta: sentRoute, lines, removedLines, previousRoutes } = draft.unconfirmedSave;
    sentRoute.idRuta ||= copiesOf(sentRoute, storedRoutes, previousRoutes)[0]?.idRuta ?? '';
    ruta.idRuta = sentRoute.idRuta;
    const newIds = copyIds(sentRoute, storedRoutes);
    for (const [index, line] of lines.entries()) {
      line.idRutaPdv ||= sentRoute.rutasPdv[index].idRutaPdv;
      line.idRutaPdv = newIds.get(line.idRutaPdv) ?? line.idRutaPdv;
    }
    // From now on, a field counts as changed if it differs from the route that the org has accepted.
    if (isSaved(sentRoute, storedRoutes, removedLines))
      draft.originalRoute = structuredClone(sentRoute);
    // Also add new lines to the original route. If the user removes one of them later, the next save must
    // delete it in the org.
    addLines(draft.originalRoute, sentRoute.rutasPdv);
  }

  /**
   * Copies the IDs that lines have in the org now. Recognizes them by their original content, because the user
   * may have changed them since.
   */
  private updateLineIds(ruta: Ruta, storedRoutes: readonly Ruta[]): void {
    const newIds = copyIds(this.draft.originalRoute, storedRoutes);
    for (const line of ruta.rutasPdv) line.idRutaPdv = newIds.get(line.idRutaPdv) ?? line.idRutaPdv;
    copyIds(ruta, storedRoutes);
  }
}
