import { inject, Injectable } from '@angular/core';
import { routeOf, type RouteRow, type Ruta } from '../models/route';
import { UserDataService } from './data/user-data.service';
import { HttpService } from './http.service';

export interface RouteAnswer {
  /** "OK" for a success. */
  codigoRespuesta: string;
  mensajeRespuesta: string;
}

export const isAccepted = (answer: RouteAnswer | null) => answer?.codigoRespuesta === 'OK';

/**
 * The signed-in user's weekly routes, which only the org keeps. Requests that fail, fail at the screens,
 * which have words of their own for it.
 */
@Injectable({ providedIn: 'root' })
export class WeeklyRoutesService {
  private readonly http = inject(HttpService);
  private readonly users = inject(UserDataService);

  async read(): Promise<Ruta[]> {
    const answer = await this.http.getApexRest<RouteAnswer & { listadoRutas: RouteRow[] }>(
      `getRutasPdv/?idUser=${this.users.userId}`,
    );
    if (!isAccepted(answer)) throw new Error(answer?.mensajeRespuesta);
    return answer.listadoRutas.map((row) => routeOf(row)).filter(({ idRuta }) => idRuta);
  }

  /** Creates the route when it has no id yet. Its lines in the org become those that it has here. */
  save({ idRuta, nombreRuta, rutasPdv, descrip }: Ruta): Promise<RouteAnswer> {
    return this.http.postApexRest(`gestionRutaPdv/${this.users.userId}`, {
      idRuta,
      nombreRuta,
      rutasPdv,
      descrip,
    });
  }

  /** Tells whether the org has deleted the route. */
  deleteRoute(id: string): Promise<boolean> {
    return this.delete(id, '');
  }

  deleteLine(id: string): Promise<boolean> {
    return this.delete('', id);
  }

  private async delete(route: string, line: string): Promise<boolean> {
    return isAccepted(
      await this.http.getApexRest<RouteAnswer | null>(
        `deleteRutasPdv/?IdRuta=${route}&IdRutaPdv=${line}`,
      ),
    );
  }
}
