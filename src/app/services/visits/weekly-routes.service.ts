import { inject, Injectable } from '@angular/core';
import { routeOf, type RouteRow, type Ruta } from '../../models/route';
import { UserDataService } from '../data/user-data.service';
import { ApexService } from '../org/apex.service';
import { Stores } from '../screen/stores';

/**
 * The signed-in user's weekly routes, which only the org keeps. Requests that fail, fail at the screens,
 * which have words of their own for it.
 */
@Injectable({ providedIn: 'root' })
export class WeeklyRoutesService {
  private readonly apex = inject(ApexService);
  private readonly users = inject(UserDataService);
  private readonly stores = inject(Stores);
  private routes: Ruta[] = [];

  constructor() {
    this.stores.register(this);
  }

  clear(): void {
    this.routes = [];
  }

  /** As the org gave them last, without those deleted since. */
  list(): readonly Ruta[] {
    return this.routes;
  }

  /** A copy of the route, to be edited. */
  find(id: string): Ruta | undefined {
    return structuredClone(this.routes.find(({ idRuta }) => idRuta === id));
  }

  async read(): Promise<Ruta[]> {
    const { user } = this.stores;
    const { listadoRutas } = await this.apex.request<{ listadoRutas: RouteRow[] }>(
      `getRutasPdv/?idUser=${this.users.userId}`,
    );
    const routes = listadoRutas.map((row) => routeOf(row)).filter(({ idRuta }) => idRuta);
    if (user === this.stores.user) this.keep(routes);
    return routes;
  }

  /** Creates the route when it has no id yet. Its lines in the org become those that it has here. */
  async save({ idRuta, nombreRuta, rutasPdv, descrip }: Ruta): Promise<void> {
    const body = { idRuta, nombreRuta, rutasPdv, descrip };
    await this.apex.request(`gestionRutaPdv/${this.users.userId}`, { body });
  }

  async deleteRoute(id: string): Promise<void> {
    const isRoute = ({ idRuta }: Ruta) => idRuta === id;
    await this.delete(`IdRuta=${id}&IdRutaPdv=`, isRoute);
    this.keep(this.routes.filter((route) => !isRoute(route)));
  }

  deleteLine(id: string): Promise<void> {
    return this.delete(`IdRuta=&IdRutaPdv=${id}`, ({ rutasPdv }) =>
      rutasPdv.some(({ idRutaPdv }) => idRutaPdv === id),
    );
  }

  /** Unsaved changes to a deleted route are discarded. */
  private keep(routes: Ruta[]): void {
    const ids = new Set(routes.map(({ idRuta }) => idRuta));
    for (const { idRuta } of this.routes) if (!ids.has(idRuta)) this.stores.noteGone(idRuta);
    this.routes = routes;
  }

  private async delete(ids: string, isIn: (route: Ruta) => boolean): Promise<void> {
    try {
      await this.apex.request(`deleteRutasPdv/?${ids}`);
    } catch (error) {
      // What was deleted without an answer, or by somebody else, is deleted.
      const routes = await this.read().catch(() => undefined);
      if (!routes || routes.some(isIn)) throw error;
    }
  }
}
