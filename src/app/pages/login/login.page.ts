import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton, IonContent, LoadingController, NavController } from '@ionic/angular';
import { HttpFailure } from '../../device/native-http';
import { DeviceScreen } from '../../device/screen';
import { FollowUpService } from '../../services/saving/follow-up.service';
import { EventsService } from '../../services/screen/events.service';
import { AuthService } from '../../services/session/auth.service';
import { SignInPageService } from '../../services/session/sign-in-page.service';
import { UnsupportedProfile, SalesforceService } from '../../services/session/salesforce.service';
import { reasonOf } from '../../services/utils/messages';

@Component({
  selector: 'app-login',
  templateUrl: 'login.page.html',
  styleUrl: 'login.page.css',
  imports: [FormsModule, IonButton, IonContent],
})
export class LoginPage {
  username = '';
  password = '';
  isLoggingIn = false;

  private readonly auth = inject(AuthService);
  private readonly salesforce = inject(SalesforceService);
  private readonly events = inject(EventsService);
  private readonly followUps = inject(FollowUpService);
  private readonly loading = inject(LoadingController);
  private readonly navigation = inject(NavController);
  private readonly screen = inject(DeviceScreen);

  readonly isSandbox = !this.auth.environment.production;
  /** The org's own page for name and password. Undefined if this page has fields for them. */
  protected readonly orgPage = this.auth.environment.sfClientSecret
    ? undefined
    : inject(SignInPageService);

  constructor() {
    this.orgPage?.passAnswersTo((signIn) => this.login(signIn));
  }

  /**
   * Starts the sign-in, unless one is already running. If it begins on the org's own page, it goes on here when the
   * org answers.
   */
  protected async start(): Promise<void> {
    if (this.isLoggingIn) return;
    if (this.orgPage) await this.orgPage.open();
    else await this.login();
  }

  // The tablet's keyboard can add a space after the user's name.
  async login(signIn = () => this.auth.login(this.username.trim(), this.password)): Promise<void> {
    this.isLoggingIn = true;
    const indicator = await this.loading.create({ message: 'Logging in...', animated: false });
    const whenPresented = indicator.present();
    const hide = () => whenPresented.then(() => indicator.dismiss());
    try {
      await signIn();
      await this.salesforce.getProfileAndUsers();
      const recordDownload = this.salesforce.initializeData();
      const picklistDownload = this.salesforce.downloadAllObjectFields(recordDownload);
      indicator.message = 'Downloading data...';
      await Promise.all([recordDownload, picklistDownload]);
      await hide();
      this.username = this.password = '';
      this.auth.isSignedIn = true;
      const homePage = this.navigation.navigateRoot('/mis-cuentas');
      this.events.event.next('showMenu');
      void homePage.then(() => this.followUps.repeatInterrupted());
    } catch (error) {
      console.error(error);
      await hide();
      // The org's answer can arrive while the application starts. Android doesn't show messages above the splash
      // screen.
      await this.screen.hideSplash();
      alert(signInErrorMessage(error));
    } finally {
      this.isLoggingIn = false;
    }
  }
}

/** Returns the message that tells the user why the sign-in has failed. */
export function signInErrorMessage(error: unknown): string {
  if (error instanceof UnsupportedProfile)
    return 'Su perfil no tiene acceso a Velmo. Avise a su administrador.';
  if (error instanceof SyntaxError) return blockedNetworkMessage;
  if (!(error instanceof HttpFailure)) return defaultMessage;
  if (!error.status)
    return 'No se ha podido conectar con Salesforce. Compruebe su conexión e inténtelo de nuevo.';
  if (reasonOf(error)) return reasonOf(error);
  const { error: code, error_description: reason } = parseRejection(error.error);
  if (error.status >= 500)
    return 'Salesforce no está disponible en este momento. Inténtelo de nuevo más tarde.';
  if (reason && Object.hasOwn(knownReasons, reason)) return knownReasons[reason];
  if (code) return `Salesforce no le permite entrar (${reason || code}). Avise a su administrador.`;
  return /^\s*</.test(error.error) ? blockedNetworkMessage : defaultMessage;
}

/**
 * Returns the error code and the reason from the response to a rejected sign-in. If the response doesn't
 * contain them, both are undefined.
 */
function parseRejection(text: string): { error?: string; error_description?: string } {
  try {
    return (JSON.parse(text) as object | null) ?? {};
  } catch {
    return {};
  }
}

/**
 * Messages for rejected sign-ins, by the reason in the response. The error code can't be used, because it is
 * the same for all these reasons.
 */
const knownReasons: Record<string, string> = {
  'authentication failure': 'Usuario o contraseña incorrectos',
  'inactive user': 'Su usuario está desactivado en Salesforce. Avise a su administrador.',
  'ip restricted':
    'Salesforce no le permite entrar desde esta red. Pruebe con otra o avise a su administrador.',
  'expired authorization code': 'El inicio de sesión ha tardado demasiado. Inténtelo de nuevo.',
  'rate exceeded': 'Demasiados intentos seguidos. Espere un rato antes de volver a intentarlo.',
};

/**
 * Message for responses that don't come from the org. Some networks, such as those of hotels, answer every
 * request with their own sign-in page.
 */
const blockedNetworkMessage =
  'La red no deja llegar a Salesforce. Abra el navegador y compruebe si le pide conectarse.';

const defaultMessage =
  'No se ha podido iniciar la sesión. Inténtelo de nuevo y, si se repite, avise a su administrador.';
