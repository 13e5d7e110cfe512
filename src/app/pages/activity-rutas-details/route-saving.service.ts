import { inject, Injectable } from '@angular/core';
import { routeOf, type Ruta, type RutaPdv } from '../../models/route';
import { isRefused } from '../../services/org/apex.service';
import { ChangedElsewhere } from '../../services/utils/messages';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import { copiesOf, hasAllIds, isHeld, layOver, takeIds, takeOverHours } from './route-rules';

/** A route as it was sent, until it is known what the org has made of it. */
interface Sending {
  ruta: Ruta;
  /** Those on screen, in the same order. The user may change them before he sends them again. */
  lines: RutaPdv[];
  /** The user's routes before it was sent for the first time. */
  before: Ruta[];
}

/** Saves the route that the user edits. The org takes it as a whole, and gives no ids. */
@Injectable()
export class RouteSavingService {
  private readonly routes = inject(WeeklyRoutesService);
  /** As the user has found it. */
  private found = routeOf();
  private sending?: Sending;

  /** A copy of the user's route, or a new one. */
  open(id: string): Ruta {
    this.found = this.routes.find(id) ?? routeOf();
    return structuredClone(this.found);
  }

  /** The route takes what another tablet has changed in the meantime, and its ids where the org tells them. */
  async save(ruta: Ruta): Promise<void> {
    const before = await this.routes.read();
    this.recognise(ruta, before);
    const held = before.find(({ idRuta }) => idRuta === ruta.idRuta);
    if (held) {
      takeIds(ruta, before);
      if (takeOverHours(held, this.found, ruta))
        throw new ChangedElsewhere(
          'Otra persona ha cambiado las horas mientras tanto. Ahora se muestran las actuales: revíselas y guarde de nuevo.',
          held,
        );
      Object.assign(ruta, layOver(held, this.found, ruta));
    }
    this.sending = {
      ruta: structuredClone(ruta),
      lines: [...ruta.rutasPdv],
      before: this.sending?.before ?? before,
    };
    try {
      await this.routes.save(ruta);
      if (!hasAllIds(ruta)) await this.learn(ruta, before).catch(console.error);
    } catch (error) {
      if (isRefused(error)) throw error;
      // Without an answer, the org may have it all the same.
      const saved = await this.learn(ruta, before).catch(() => []);
      if (!isHeld(ruta, saved)) throw error;
    }
    this.sending = undefined;
    this.found = structuredClone(ruta);
  }

  private async learn(ruta: Ruta, before: Ruta[]): Promise<Ruta[]> {
    const saved = await this.routes.read();
    // A browser may have sent a new route more than once: all that are like it and were not there just before.
    const twins = ruta.idRuta ? [] : copiesOf(ruta, saved, before).slice(1);
    this.recognise(ruta, saved);
    for (const { idRuta } of twins) await this.routes.deleteRoute(idRuta);
    return saved;
  }

  /** Gives the route and its lines the ids of what the org has made when they were sent. */
  private recognise(ruta: Ruta, saved: Ruta[]): void {
    if (!this.sending) return;
    const { ruta: sent, lines, before } = this.sending;
    sent.idRuta ||= copiesOf(sent, saved, before)[0]?.idRuta ?? '';
    ruta.idRuta = sent.idRuta;
    takeIds(sent, saved);
    for (const [at, line] of lines.entries()) line.idRutaPdv ||= sent.rutasPdv[at].idRutaPdv;
    // The user's next changes start from what the org has taken.
    if (isHeld(sent, saved)) this.found = structuredClone(sent);
    // Should he delete one of them now, it is to go there too.
    const known = new Set(['', ...this.found.rutasPdv.map(({ idRutaPdv }) => idRutaPdv)]);
    this.found.rutasPdv.push(...sent.rutasPdv.filter(({ idRutaPdv }) => !known.has(idRutaPdv)));
  }
}
