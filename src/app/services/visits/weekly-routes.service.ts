import { inject, Injectable, signal } from '@angular/core';
import { routeOf, type RouteRow, type Ruta } from '../../models/route';
import { UserDataService } from '../data/user-data.service';
import { ApexService } from '../org/apex.service';
import { Stores } from '../screen/stores';
import { uniqueRecords } from '../utils/lists';

/**
 * Reads and saves the signed-in user's weekly routes, which are lists of visits to repeat every week. Methods
 * reject if a request fails, because each screen shows its own error message.
 */
@Injectable({ providedIn: 'root' })
export class WeeklyRoutesService {
  /** Increases after every change to a route, so that screens count the routes of a point of sale again. */
  readonly changeCount = signal(0);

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

  /** Returns the routes that were last read from the org, without those that the user has deleted since. */
  list(): readonly Ruta[] {
    return this.routes;
  }

  /** Returns a copy of the route for editing. */
  find(id: string): Ruta | undefined {
    return structuredClone(this.routes.find(({ idRuta }) => idRuta === id));
  }

  async read(): Promise<Ruta[]> {
    const { listadoRutas } = await this.apex.request<{ listadoRutas: RouteRow[] }>(
      `getRutasPdv/?idUser=${this.users.userId}`,
      { requiredLists: ['listadoRutas'] },
    );
    const routes = uniqueRecords(listadoRutas.map(routeOf), 'idRuta')
      .filter(({ idRuta }) => idRuta)
      .map((route) => ({ ...route, rutasPdv: uniqueRecords(route.rutasPdv, 'idRutaPdv') }));
    this.keep(routes);
    return routes;
  }

  /**
   * Creates or updates a route with all its lines. The org may keep stored lines that are missing in
   * `rutasPdv`, or give new IDs to all lines.
   */
  async save({ idRuta, nombreRuta, rutasPdv, descrip }: Ruta): Promise<void> {
    const body = { idRuta, nombreRuta, rutasPdv, descrip };
    await this.sendChange(`gestionRutaPdv/${this.users.userId}`, { body });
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

  private async sendChange(...request: Parameters<ApexService['request']>): Promise<void> {
    try {
      await this.apex.request(...request);
    } finally {
      // Also needed after an error, because the org may have carried out the request anyway.
      this.changeCount.update((count) => count + 1);
    }
  }

  /** Replaces the list of routes, and discards unsaved changes to routes that are no longer in it. */
  private keep(routes: Ruta[]): void {
    const ids = new Set(routes.map(({ idRuta }) => idRuta));
    for (const { idRuta } of this.routes) if (!ids.has(idRuta)) this.stores.forgetRecord(idRuta);
    this.routes = routes;
  }

  private async delete(query: string, stillContains: (route: Ruta) => boolean): Promise<void> {
    try {
      await this.sendChange(`deleteRutasPdv/?${query}`);
    } catch (error) {
      // The org may have deleted the route or line although the response was lost, or another user may have
      // deleted it before. In both cases, the deletion counts as successful.
      const routes = await this.read().catch(() => undefined);
      if (!routes || routes.some(stillContains)) throw error;
    }
  }
}
