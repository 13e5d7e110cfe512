import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { HttpFailure, NativeHttp } from '../../device/native-http';
import { SecureStore } from '../../device/secure-store';
import { EnlaceDataService, type EnlaceHoreca } from '../data/enlace-data.service';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { isProtected, WebviewService } from '../screen/webview.service';
import { connectionFailureOn } from '../utils/messages';
import { once } from '../utils/once';
import type {
  RespuestaPlanes,
  RespuestaResumen,
  SalidaServicioHoreca,
  SolicitudHoreca,
} from './trade-answers';
import {
  newRequestQuery,
  plansQuery,
  requestQuery,
  type EntradaServicioHoreca,
} from './trade-service-query';

interface Call {
  query: string;
  /** Covers the page. It is empty where the page itself shows what it waits for. */
  loading: string;
  /** That of the page that asks: nobody waits for the answer to a page that he has left, or is told of it. */
  left?: AbortSignal;
}

/** What the service says of a request: whether the user may go on to it. */
interface RespuestaSolicitud {
  respuestaID: unknown;
  respuestaTexto?: string;
}

type SolicitudRecibida = Omit<SolicitudHoreca, 'anio'> & { año?: number };

const tokenKey = 'tokenHoreca';

/**
 * The trade-marketing web service, a server beside the org with a login of its own. Requests are made on its own
 * pages: the application only asks whether they may be. The user is told of what fails; the caller gets nothing then.
 */
@Injectable({ providedIn: 'root' })
export class EntradaHorecaDataService {
  private readonly downloads = inject(DownloadsService);
  private readonly http = inject(NativeHttp);
  private readonly links = inject(EnlaceDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly secureStore = inject(SecureStore);
  private readonly users = inject(UserDataService);
  private readonly webview = inject(WebviewService);

  private endpoint?: EnlaceHoreca;
  private signingIn?: Promise<string>;

  /** The signed-in user, as the service knows its managers. */
  get gestor(): Pick<EntradaServicioHoreca, 'idGestor' | 'jefatura'> {
    const user = this.users.getMyUser();
    return { idGestor: user?.Alias, jefatura: user?.Division };
  }

  consultaPlan(
    entrada: EntradaServicioHoreca,
    left?: AbortSignal,
    loading = 'Cargando información',
  ): Promise<RespuestaPlanes | undefined> {
    return this.ask({ query: plansQuery(entrada), loading, left });
  }

  /** The requests of a manager or a customer. */
  async consultaResumen(
    entrada: Omit<EntradaServicioHoreca, 'esPadre'>,
    left?: AbortSignal,
  ): Promise<RespuestaResumen | undefined> {
    const answer = await this.ask<SalidaServicioHoreca & { solicitudes?: SolicitudRecibida[] }>({
      query: plansQuery({ ...entrada, esPadre: true }),
      loading: 'Cargando información',
      left,
    });
    const solicitudes = (answer?.solicitudes ?? []).map(({ año: anio, ...row }) => ({
      ...row,
      anio,
    }));
    return answer && { ...answer, solicitudes };
  }

  nuevaSolicitud(entrada: EntradaServicioHoreca): Promise<void> {
    return this.goOn({
      query: newRequestQuery(entrada),
      loading: 'Cargando información',
    });
  }

  /** Looks up one that was made before. */
  consultaSolicitud(entrada: EntradaServicioHoreca): Promise<void> {
    return this.goOn({
      query: requestQuery(entrada),
      loading: 'Consultando solicitud...',
    });
  }

  /** To the service's pages, or to what it says instead. Tapped twice, it is asked once. */
  private goOn(call: Call): Promise<void> {
    return once(this, async () => {
      // One of the links leads to its pages.
      const answer =
        (await this.downloads.need('enlaces')) && (await this.ask<RespuestaSolicitud>(call));
      if (!answer) return;
      const frontEnd = this.links.getEnlaceByName('tapforge');
      if (!frontEnd)
        await this.notifications.showAlertAceptar(
          'Enlace no disponible',
          'El enlace de Tap Forge no esta disponible',
        );
      else if (answer.respuestaID === 1) await this.webview.openSafari(frontEnd);
      else await this.notifications.showAlertAceptar('Solicitud', answer.respuestaTexto ?? '');
    });
  }

  private async ask<T>({ query, loading, left }: Call): Promise<T | undefined> {
    if (!this.links.isOnline()) return undefined;
    try {
      const answer = () => this.send<T>(query);
      return await (loading ? this.loading.during(loading, answer, left) : answer());
    } catch (error) {
      if (left?.aborted) return undefined;
      console.error(error);
      void this.notifications.showToast(connectionFailureOn(error));
      return undefined;
    }
  }

  /** A token that has expired is replaced once. */
  private async send<T>(query: string): Promise<T> {
    const held = await this.secureStore.get(tokenKey);
    try {
      return await this.get<T>(query, held || (await this.login()));
    } catch (error) {
      if (!held || !(error instanceof HttpFailure) || error.status !== 401) throw error;
      return this.get<T>(query, await this.login());
    }
  }

  private async get<T>(query: string, token: string): Promise<T> {
    const { url } = await this.findEndpoint();
    const headers = { Authorization: `Bearer ${token}` };
    const { data } = await this.http.request({ method: 'GET', url: url + query, headers });
    return JSON.parse(data) as T;
  }

  /** Calls that need a token at the same time wait for the same one. */
  private login(): Promise<string> {
    return (this.signingIn ??= this.signIn().finally(() => (this.signingIn = undefined)));
  }

  private async signIn(): Promise<string> {
    const { url, param1: Usuario, param2: Password } = await this.findEndpoint();
    const body = { Usuario, Password };
    const { data } = await this.http
      .request({ method: 'POST', url: `${url}Login`, body })
      // What fails is logged, and a refusal can quote the password.
      .catch(({ status }: HttpFailure) => {
        throw new HttpFailure(status, 'No login');
      });
    const { token } = JSON.parse(data) as { token?: string };
    if (!token) throw new Error('The trade-marketing service gives no token');
    await this.secureStore.set(tokenKey, token);
    return token;
  }

  /** Once found, it holds for as long as the application runs. */
  private async findEndpoint(): Promise<EnlaceHoreca> {
    if (this.endpoint) return this.endpoint;
    const found = (await this.links.getEnlaceHoreca('TF')) ?? {
      url: environment.tradeServiceUrl ?? '',
      param1: environment.tradeServiceUser ?? '',
      param2: environment.tradeServicePassword ?? '',
    };
    if (!found.url || !found.param1 || !found.param2)
      throw new Error('The trade-marketing service has no address or no user');
    if (!isProtected(found.url)) throw new Error(`No password is sent to ${found.url}`);
    return (this.endpoint = found);
  }
}
