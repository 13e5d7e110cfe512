import { inject, Injectable } from '@angular/core';
import { NativeHttp } from '../../device/native-http';
import { WindowBlocked } from '../../device/open-window';
import { SecureStore } from '../../device/secure-store';
import { SystemBrowser } from '../../device/system-browser';
import { failedRequest } from '../utils/messages';
import { once } from '../utils/once';
import { LoadingService } from './loading.service';
import { ConnectionStatusEnum, NetworkService } from './network.service';
import { NotificationsService } from './notifications.service';

export interface LinkParameter {
  name: string;
  value: string;
}

const withoutCredentials = 'Error al recuperar Usuario y Contraseña';
const blocked =
  'El navegador ha bloqueado la ventana porque la respuesta ha tardado. Pulse «Abrir» para verla.';
/** What the user reads where a link leads nowhere. */
export const notOpened = 'No se puede abrir el enlace. Por favor, avise a su administrador.';

/** Opens web pages in the system browser, outside the application. */
@Injectable({ providedIn: 'root' })
export class WebviewService {
  private readonly network = inject(NetworkService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly http = inject(NativeHttp);
  private readonly secureStore = inject(SecureStore);
  private readonly browser = inject(SystemBrowser);

  /** Whether there is a connection. Without one a toast tells the user so. */
  isOnline(): boolean {
    const online = this.network.networkStatus === ConnectionStatusEnum.Online;
    if (!online)
      void this.notifications.showToast(
        'No tiene conexión online para recuperar los datos. Por favor acceda de nuevo a esta página con conexión WIFI o 3G',
      );
    return online;
  }

  /** Tells whether the page is open. If not, the user knows why. */
  async openSafari(url: string): Promise<boolean> {
    return !!url && this.isOnline() && this.open(url);
  }

  /** Opens a page only when its server knows the user. */
  async openSFOAuth(url: string): Promise<void> {
    if (this.isOnline()) await this.afterCheck(url, () => this.open(url));
  }

  /** As `openSFOAuth`, with parameters. Links that ask for a user's directory name have none to get. */
  async openWebViewWithParams(url: string, params: LinkParameter[]): Promise<void> {
    if (!url || !this.isOnline()) return;
    if (params.some(({ name }) => name === 'userid'))
      await this.notifications.showToast(withoutCredentials);
    else await this.afterCheck(url, () => this.openURLWithParams(url, params));
  }

  /** The receiving systems take names and values as they are. */
  async openURLWithParams(url: string, params: LinkParameter[]): Promise<void> {
    if (!this.isOnline()) return;
    if (!url) return this.notifications.showToast(withoutCredentials);
    const query = params.map(({ name, value }) => `${name}=${value}`).join('&');
    await this.open(query ? `${url}?${query}` : url);
  }

  /** Where the browser wants a tap of its own for a window, the user is asked for it. Tells whether he gave it. */
  async withTap(open: () => Promise<void>): Promise<boolean> {
    try {
      await open();
    } catch (error) {
      if (!(error instanceof WindowBlocked)) throw error;
      if (!(await this.notifications.showAlert('Aviso', blocked, 'Abrir'))) return false;
      await open();
    }
    return true;
  }

  private async open(url: string): Promise<boolean> {
    try {
      return await this.withTap(() => this.browser.open(url));
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(notOpened);
      return false;
    }
  }

  /** A server may take its time: the user sees that it is asked, and a second tap asks no more. */
  private afterCheck(url: string, open: () => Promise<unknown>): Promise<void> {
    return once(this, async () => {
      if (await this.loading.during('Abriendo enlace...', () => this.mayOpen(url))) await open();
    });
  }

  /** Asks the page's server with the user's name and password, and tells the user of a refusal. */
  private async mayOpen(url: string): Promise<boolean> {
    const [username, password] = await Promise.all([
      this.secureStore.get('username'),
      this.secureStore.get('password'),
    ]);
    if (!username || !password) {
      await this.notifications.showToast(withoutCredentials);
      return false;
    }
    try {
      if (!isProtected(url)) throw new Error(`No password is sent to ${url}`);
      await this.http.request({
        method: 'GET',
        url,
        headers: { Authorization: `Basic ${base64(`${username}:${password}`)}` },
      });
      return true;
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(failedRequest('abrir el enlace'));
      return false;
    }
  }
}

/** Nobody on the way can read what is sent there. */
export function isProtected(url: string): boolean {
  const { protocol, hostname } = new URL(url, location.href);
  return protocol === 'https:' || hostname === 'localhost' || hostname === '127.0.0.1';
}

const base64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)));
