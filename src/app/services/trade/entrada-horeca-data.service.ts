import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { HttpFailure, NativeHttp } from '../../device/native-http';
import { SecureStore } from '../../device/secure-store';
import { EnlaceDataService, type EnlaceHoreca } from '../data/enlace-data.service';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { isSafeForPassword, WebviewService } from '../screen/webview.service';
import { reasonOrConnectionFailure } from '../utils/messages';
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

interface QueryOptions {
  query: string;
  /** Text of the loading indicator that covers the page. Empty if the page itself shows that it's loading. */
  loading: string;
  /**
   * Signal that aborts the query when the user leaves the page. After that, no progress or error is shown.
   */
  abortSignal?: AbortSignal;
}

/** Response that tells whether the user may create or open a trade-marketing request. */
interface RespuestaSolicitud {
  respuestaID: unknown;
  respuestaTexto?: string;
}

type SolicitudRecibida = Omit<SolicitudHoreca, 'anio'> & { año?: number };

const tokenKey = 'tokenHoreca';

/**
 * Client for the trade-marketing web service, which has its own server and login. Users create and edit
 * trade-marketing requests on the web pages of the service. The application checks whether they may do so,
 * and then opens these pages. After a failure, the methods tell the user and return undefined.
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
  private runningSignIn?: Promise<string>;

  /** Alias and division of the signed-in user, by which the service identifies a sales manager. */
  get gestor(): Pick<EntradaServicioHoreca, 'idGestor' | 'jefatura'> {
    const user = this.users.getMyUser();
    return { idGestor: user?.Alias, jefatura: user?.Division };
  }

  consultaPlan(
    entrada: EntradaServicioHoreca,
    abortSignal?: AbortSignal,
    loading = 'Cargando información',
  ): Promise<RespuestaPlanes | undefined> {
    return this.fetchOrShowError({ query: plansQuery(entrada), loading, abortSignal });
  }

  /** Returns the trade-marketing requests of a sales manager or a point of sale. */
  async consultaResumen(
    entrada: Omit<EntradaServicioHoreca, 'esPadre'>,
    abortSignal?: AbortSignal,
  ): Promise<RespuestaResumen | undefined> {
    const answer = await this.fetchOrShowError<
      SalidaServicioHoreca & { solicitudes?: SolicitudRecibida[] }
    >({
      query: plansQuery({ ...entrada, esPadre: true }),
      loading: 'Cargando información',
      abortSignal,
    });
    const solicitudes = (answer?.solicitudes ?? []).map(({ año: anio, ...row }) => ({
      ...row,
      anio,
    }));
    return answer && { ...answer, solicitudes };
  }

  nuevaSolicitud(entrada: EntradaServicioHoreca): Promise<void> {
    return this.openServicePage({
      query: newRequestQuery(entrada),
      loading: 'Cargando información',
    });
  }

  /** Opens an existing trade-marketing request on the web pages of the service. */
  consultaSolicitud(entrada: EntradaServicioHoreca): Promise<void> {
    return this.openServicePage({
      query: requestQuery(entrada),
      loading: 'Consultando solicitud...',
    });
  }

  /**
   * Asks the trade-marketing service whether the user may create or open a request. If so, opens the web
   * pages of the service, otherwise shows the reason. Ignores further taps until this has finished.
   */
  private openServicePage(options: QueryOptions): Promise<void> {
    return once(this, async () => {
      // Make sure that the links are downloaded, because one of them is the address of the service's web
      // pages.
      const answer =
        (await this.downloads.ensureComplete('enlaces')) &&
        (await this.fetchOrShowError<RespuestaSolicitud>(options));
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

  private async fetchOrShowError<T>({
    query,
    loading,
    abortSignal,
  }: QueryOptions): Promise<T | undefined> {
    if (!this.links.isOnline()) return undefined;
    try {
      return await this.loading.whileReading(loading, () => this.send<T>(query), abortSignal);
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(reasonOrConnectionFailure(error));
      return undefined;
    }
  }

  /**
   * Sends a query to the trade-marketing service. If the stored token has expired, signs in again and retries
   * once.
   */
  private async send<T>(query: string): Promise<T> {
    const endpoint = await this.findEndpoint();
    const url = endpoint.url + query;
    const storedToken = await this.secureStore.get(tokenKey);
    try {
      return await this.get<T>(url, storedToken || (await this.login(endpoint)));
    } catch (error) {
      if (!storedToken || !(error instanceof HttpFailure) || error.status !== 401) throw error;
      return this.get<T>(url, await this.login(endpoint));
    }
  }

  private async get<T>(url: string, token: string): Promise<T> {
    const headers = { Authorization: `Bearer ${token}` };
    const { data } = await this.http.request({ method: 'GET', url, headers });
    return JSON.parse(data) as T;
  }

  /**
   * Signs in to the trade-marketing service and returns a new token. Simultaneous calls share the same
   * sign-in.
   */
  private login(endpoint: EnlaceHoreca): Promise<string> {
    return (this.runningSignIn ??= this.signIn(endpoint).finally(
      () => (this.runningSignIn = undefined),
    ));
  }

  private async signIn({ url, param1: Usuario, param2: Password }: EnlaceHoreca): Promise<string> {
    const body = { Usuario, Password };
    const { data } = await this.http
      .request({ method: 'POST', url: `${url}Login`, body })
      // Replace the error of a failed sign-in. Errors are logged, and the text of this one may contain the
      // password.
      .catch(({ status }: HttpFailure) => {
        throw new HttpFailure(status, 'No login');
      });
    const { token } = JSON.parse(data) as { token?: string };
    if (!token) throw new Error('The trade-marketing service gives no token');
    await this.secureStore.set(tokenKey, token);
    return token;
  }

  /**
   * Returns the address and credentials of the trade-marketing service. Those from the org are cached until the
   * application is closed. The ones from the settings are only used if the org has none or doesn't respond.
   */
  private async findEndpoint(): Promise<EnlaceHoreca> {
    if (this.endpoint) return this.endpoint;
    const link = await this.links.getEnlaceHoreca('TF');
    const endpoint = link ?? {
      url: environment.tradeServiceUrl ?? '',
      param1: environment.tradeServiceUser ?? '',
      param2: environment.tradeServicePassword ?? '',
    };
    if (!endpoint.url || !endpoint.param1 || !endpoint.param2)
      throw new Error('The trade-marketing service has no address or no user');
    if (!isSafeForPassword(endpoint.url)) throw new Error(`No password is sent to ${endpoint.url}`);
    this.endpoint = link;
    return endpoint;
  }
}
