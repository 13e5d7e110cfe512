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
    return this.drafts.isKept(draft) ? draft.ruta : this.open(draft.ruta.idRuta);
  }

  get isUnsaved(): boolean {
    return this.drafts.hasChanges(this.draft);
  }

  discard(): void {
    this.drafts.discard(this.draft);
  }

  /** Removes a line that the org has deleted, so that it doesn't count as an unsaved change. */
  noteLineDeleted(id: string): void {
    const { found } = this.draft;
    found.rutasPdv = found.rutasPdv.filter(({ idRutaPdv }) => idRutaPdv !== id);
  }

  /**
   * Saves the route. It also receives changes from other tablets, and the IDs that the org has
   * given it, if these can be read.
   */
  save(ruta: Ruta): Promise<void> {
    // The user may have left the page during a save and returned. Without waiting, a new
    // route would be created twice.
    const previous = this.draft.saving?.catch(() => undefined) ?? Promise.resolve();
    this.draft.saving = previous.then(() => this.send(ruta));
    return this.draft.saving;
  }

  private async send(ruta: Ruta): Promise<void> {
    const { draft } = this;
    const before = await this.routes.read();
    this.assignIds(ruta, before);
    const held = before.find(({ idRuta }) => idRuta === ruta.idRuta);
    if (held) {
      copyIds(ruta, before);
      if (resolveHourConflicts(held, draft.found, ruta))
        throw new ChangedElsewhere(
          'Otra persona ha cambiado las horas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
          held,
        );
      Object.assign(ruta, mergeChanges(held, draft.found, ruta));
    }
    draft.sending = {
      ruta: structuredClone(ruta),
      lines: [...ruta.rutasPdv],
      before: draft.sending?.before ?? before,
    };
    try {
      await this.routes.save(ruta);
      if (!hasAllIds(ruta)) await this.readSavedRoute(ruta, before).catch(console.error);
    } catch (error) {
      if (isRefused(error)) throw error;
      // After a lost response, the org may still have saved the route.
      const saved = await this.readSavedRoute(ruta, before).catch(() => []);
      if (!isSaved(ruta, saved)) throw error;
    }
    this.drafts.noteSaved(draft);
  }

  private async readSavedRoute(ruta: Ruta, before: Ruta[]): Promise<Ruta[]> {
    const saved = await this.routes.read();
    // A browser may have sent a new route more than once. Its duplicates have the same
    // content, and didn't exist before.
    const duplicates = ruta.idRuta ? [] : copiesOf(ruta, saved, before).slice(1);
    this.assignIds(ruta, saved);
    for (const { idRuta } of duplicates) await this.routes.deleteRoute(idRuta);
    return saved;
  }

  /** Finds the sent route in the org, and sets the IDs of the edited route and its lines. */
  private assignIds(ruta: Ruta, saved: Ruta[]): void {
    const { draft } = this;
    if (!draft.sending) return;
    const { ruta: sent, lines, before } = draft.sending;
    sent.idRuta ||= copiesOf(sent, saved, before)[0]?.idRuta ?? '';
    ruta.idRuta = sent.idRuta;
    copyIds(sent, saved);
    for (const [at, line] of lines.entries()) line.idRutaPdv ||= sent.rutasPdv[at].idRutaPdv;
    // Later changes are compared with the route that the org has accepted.
    if (isSaved(sent, saved)) draft.found = structuredClone(sent);
    // Add the new lines, so that the org also deletes them if the user removes them now.
    const known = new Set(['', ...draft.found.rutasPdv.map(({ idRutaPdv }) => idRutaPdv)]);
    draft.found.rutasPdv.push(...sent.rutasPdv.filter(({ idRutaPdv }) => !known.has(idRutaPdv)));
  }
}
