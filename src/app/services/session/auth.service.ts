import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular';
import { environment } from '../../../environments/environment';
import { NativeStore } from '../../device/key-value';
import { NativeHttp, type HttpAnswer } from '../../device/native-http';
import { SecureStore } from '../../device/secure-store';
import { SessionHistory } from '../../device/session-history';
import { HttpService } from '../org/http.service';
import { EventsService } from '../screen/events.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { PageDialogsService } from '../screen/page-dialogs.service';
import { Stores } from '../screen/stores';
import { DatabaseService } from './database.service';
import { SalesforceService } from './salesforce.service';

interface TokenAnswer {
  access_token: string;
  /** URL that identifies the user. It ends with the user's ID in the org. */
  id: string;
}

/** Signs the user in to the org and out again. The application always starts signed out. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  readonly environment = environment;
  /** The org's response to the latest sign-in. Undefined after a sign-out. */
  oAuthResponse?: TokenAnswer;
  /**
   * Whether the user is signed in and the sign-in download has ended. Before that, only the sign-in page can
   * be opened.
   */
  isSignedIn = false;
  private runningSignOut?: Promise<boolean>;

  private readonly http = inject(HttpService);
  private readonly nativeHttp = inject(NativeHttp);
  private readonly salesforce = inject(SalesforceService);
  private readonly database = inject(DatabaseService);
  private readonly events = inject(EventsService);
  private readonly dialogs = inject(PageDialogsService);
  private readonly notifications = inject(NotificationsService);
  private readonly loading = inject(LoadingService);
  private readonly nativeStore = inject(NativeStore);
  private readonly secureStore = inject(SecureStore);
  private readonly stores = inject(Stores);
  private readonly history = inject(SessionHistory);
  private readonly navigation = inject(NavController);

  /**
   * Resolves when the password and cookies of the previous user have been deleted. They still exist if that
   * user has closed the application without signing out.
   */
  private readonly initialCleanup = Promise.all([
    this.secureStore.clear(),
    this.nativeHttp.clearCookies(),
  ]).catch(console.error);

  async login(username: string, password: string): Promise<void> {
    await this.initialCleanup;
    await this.secureStore.set('username', username);
    await this.secureStore.set('password', password);
    const { data } = await this.getTokenFromSalesforce(username, password);
    this.saveAuthData(JSON.parse(data) as TokenAnswer);
  }

  /** Signs the user in with the code that the org's sign-in page has returned. */
  async loginWithCode(code: {
    code: string;
    code_verifier: string;
    redirect_uri: string;
  }): Promise<void> {
    await this.initialCleanup;
    const { data } = await this.http.login({
      grant_type: 'authorization_code',
      client_id: environment.sfClientId,
      ...code,
    });
    this.saveAuthData(JSON.parse(data) as TokenAnswer);
  }

  /**
   * Discards all data of the user, including unsaved work, and shows the sign-in page. If that fails, the
   * user stays signed in and sees a message, and the method returns false. A second call during the sign-out
   * waits for the first.
   */
  logout(): Promise<boolean> {
    return this.signOutOnce(() => this.stores.clearAll());
  }

  /** Shows the sign-in page after the session has expired. Keeps unsaved work until another user signs in. */
  signInAgain(): Promise<boolean> {
    return this.signOutOnce();
  }

  private signOutOnce(discard?: () => void): Promise<boolean> {
    return (this.runningSignOut ??= this.signOut(discard).finally(
      () => (this.runningSignOut = undefined),
    ));
  }

  private async signOut(discard?: () => void): Promise<boolean> {
    try {
      await this.loading.during('Cerrando sesión…', async () => {
        await this.stores.waitForSaves();
        // Delete the database first, because that can fail. The user then stays signed in, and still needs
        // the stored password for links to other systems. After an expired session, they have to sign in again
        // anyway, and the next sign-in deletes the database.
        await this.database.dropDatabase().catch((error) => {
          if (discard) throw error;
          console.error(error);
        });
        await Promise.all([
          this.nativeStore.clear(),
          this.secureStore.clear(),
          this.nativeHttp.clearCookies(),
        ]);
      });
    } catch (error) {
      console.error(error);
      await this.notifications.showToast('No se ha podido cerrar la sesión. Vuelva a intentarlo.');
      return false;
    }
    this.stores.signOutCount++;
    this.stores.isSignedOut = true;
    this.http.cancelReading();
    await this.dialogs.closeAll();
    this.oAuthResponse = undefined;
    this.isSignedIn = false;
    this.events.event.next('hideMenu');
    await this.navigation.navigateRoot('/login');
    // Discard the data after the navigation. Otherwise, the user would see how the previous page becomes
    // empty.
    discard?.();
    return true;
  }

  private getTokenFromSalesforce(username: string, password: string): Promise<HttpAnswer> {
    return this.http.login({
      grant_type: 'password',
      client_id: environment.sfClientId,
      client_secret: environment.sfClientSecret!,
      username,
      password,
    });
  }

  private saveAuthData(answer: TokenAnswer): void {
    const userId = answer.id.split('/').at(-1)!;
    this.http.token = answer.access_token;
    this.oAuthResponse = answer;
    this.history.beginSession();
    this.salesforce.setUserIdOnDataProfile(userId);
    // Don't wait until the user's ID and the response are stored. The sign-in also succeeds if that fails.
    this.storeUser(userId).catch(console.error);
    this.secureStore.set('oAuthResponse', JSON.stringify(answer)).catch(console.error);
  }

  /**
   * Stores the user's ID, and deletes the database with the previous sign-in download. If the application was
   * closed without a sign-out, that database may contain another user's data.
   */
  private async storeUser(userId: string): Promise<void> {
    await this.database.resetDatabase();
    await this.nativeStore.set('userId', userId);
  }
}
