import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { NativeHttp } from '../../device/native-http';
import { WindowBlocked } from '../../device/open-window';
import { SecureStore } from '../../device/secure-store';
import { SystemBrowser } from '../../device/system-browser';
import { failedRequestMessage } from '../utils/messages';
import { once } from '../utils/once';
import { LoadingService } from './loading.service';
import { ConnectionStatusEnum, NetworkService } from './network.service';
import { NotificationsService } from './notifications.service';

export interface LinkParameter {
  name: string;
  value: string;
}

const missingCredentialsMessage = 'Error al recuperar Usuario y Contraseña';
const blockedWindowMessage =
  'El navegador ha bloqueado la ventana porque la respuesta ha tardado. Pulse «Abrir» para verla.';
export const brokenLinkMessage =
  'No se puede abrir el enlace. Por favor, avise a su administrador.';

/** Opens web pages in the system browser, outside the application. */
@Injectable({ providedIn: 'root' })
export class WebviewService {
  private readonly network = inject(NetworkService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly http = inject(NativeHttp);
  private readonly secureStore = inject(SecureStore);
  private readonly browser = inject(SystemBrowser);

  /** Whether there is a connection. If not, shows a toast. */
  isOnline(): boolean {
    const online = this.network.networkStatus === ConnectionStatusEnum.Online;
    if (!online)
      void this.notifications.showToast(
        'No tiene conexión online para recuperar los datos. Por favor acceda de nuevo a esta página con conexión WIFI o 3G',
      );
    return online;
  }

  /** Opens a web page, and returns whether that has worked. Tells the user about a failure. */
  async openSafari(url: string): Promise<boolean> {
    return !!url && this.isOnline() && this.open(url);
  }

  /** Opens a web page. If the application knows the user's password, the page's server has to accept it. */
  async openSFOAuth(url: string): Promise<void> {
    if (this.isOnline()) await this.openIfAccepted(url, () => this.open(url));
  }

  /**
   * Does the same as `openSFOAuth`, but adds parameters to the URL. Links with the parameter `userid` fail,
   * because the application does not know the user's name in the company's directory.
   */
  async openWebViewWithParams(url: string, params: LinkParameter[]): Promise<void> {
    if (!url || !this.isOnline()) return;
    if (params.some(({ name }) => name === 'userid'))
      await this.notifications.showToast(missingCredentialsMessage);
    else await this.openIfAccepted(url, () => this.openURLWithParams(url, params));
  }

  /**
   * Opens a web page with parameters. They are not encoded, because the receiving systems expect them as
   * plain text.
   */
  async openURLWithParams(url: string, params: LinkParameter[]): Promise<void> {
    if (!this.isOnline()) return;
    if (!url) return this.notifications.showToast(missingCredentialsMessage);
    const query = params.map(({ name, value }) => `${name}=${value}`).join('&');
    await this.open(query ? `${url}?${query}` : url);
  }

  /**
   * Opens a window. If the browser blocks it, asks the user for another tap and tries again. Returns false if
   * the user declines.
   */
  async openOrAskForTap(open: () => Promise<void>): Promise<boolean> {
    try {
      await open();
    } catch (error) {
      if (!(error instanceof WindowBlocked)) throw error;
      if (!(await this.notifications.showAlert('Aviso', blockedWindowMessage, 'Abrir')))
        return false;
      await open();
    }
    return true;
  }

  private async open(url: string): Promise<boolean> {
    try {
      return await this.openOrAskForTap(() => this.browser.open(url));
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(brokenLinkMessage);
      return false;
    }
  }

  /**
   * Opens a web page if its server accepts the user. Shows a loading indicator and ignores further taps
   * meanwhile, because the server may be slow.
   */
  private openIfAccepted(url: string, open: () => Promise<unknown>): Promise<void> {
    return once(this, async () => {
      if (await this.loading.whileReading('Abriendo enlace...', () => this.checkCredentials(url)))
        await open();
    });
  }

  /**
   * Whether the page's server accepts the user's name and password, or the application doesn't know them. Tells
   * the user if the server rejects them.
   */
  private async checkCredentials(url: string): Promise<boolean> {
    // Without a client secret, users type their password on the org's own page. The browser asks for it again if
    // another system needs it.
    if (!environment.sfClientSecret) return true;
    const [username, password] = await Promise.all([
      this.secureStore.get('username'),
      this.secureStore.get('password'),
    ]);
    if (!username || !password) {
      await this.notifications.showToast(missingCredentialsMessage);
      return false;
    }
    try {
      if (!isSafeForPassword(url)) throw new Error(`No password is sent to ${url}`);
      await this.http.request({
        method: 'GET',
        url,
        headers: { Authorization: `Basic ${base64(`${username}:${password}`)}` },
      });
      return true;
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(failedRequestMessage('abrir el enlace'));
      return false;
    }
  }
}

/**
 * Whether it is safe to send a password to this URL: over https, or to the computer from which this page comes. The
 * latter is only for the simulated org.
 */
export function isSafeForPassword(url: string): boolean {
  const { protocol, hostname } = new URL(url, location.href);
  return protocol === 'https:' || hostname === location.hostname;
}

const base64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)));
