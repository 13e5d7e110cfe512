import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton, IonContent, LoadingController, NavController } from '@ionic/angular';
import { HttpFailure } from '../../device/native-http';
import { AuthService } from '../../services/auth.service';
import { EventsService } from '../../services/events.service';
import { ProfileNotServed, SalesforceService } from '../../services/salesforce.service';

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
  private readonly loading = inject(LoadingController);
  private readonly navigation = inject(NavController);

  readonly isSandbox = !this.auth.environment.production;

  async login(): Promise<void> {
    if (this.isLoggingIn) return;
    this.isLoggingIn = true;
    const indicator = await this.loading.create({ message: 'Logging in...', translucent: true });
    const shown = indicator.present();
    const hide = () => shown.then(() => indicator.dismiss());
    try {
      await this.auth.login(this.username, this.password);
      await this.salesforce.getProfileAndUsers();
      const download = [
        this.salesforce.downloadAllObjectFields(),
        this.salesforce.initializeData(),
      ];
      indicator.message = 'Downloading data...';
      await Promise.all(download);
      await hide();
      this.username = this.password = '';
      this.auth.signedIn = true;
      void this.navigation.navigateRoot('/mis-cuentas');
      this.events.event.next('showMenu');
    } catch (error) {
      console.error(error);
      await hide();
      const reason = reasonOf(error);
      if (reason) alert(reason);
    } finally {
      this.isLoggingIn = false;
    }
  }
}

/** What the user can be told of a failed sign-in. */
export function reasonOf(error: unknown): string | undefined {
  if (error instanceof ProfileNotServed) return 'Tu perfil no tiene acceso a Velmo';
  if (!(error instanceof HttpFailure)) return undefined;
  if (!error.status) return 'No se ha podido conectar con Salesforce';
  try {
    const answer = JSON.parse(error.error) as { error?: string } | { message: string }[];
    if (Array.isArray(answer)) return answer[0]?.message;
    return answer.error === 'invalid_grant' ? 'Usuario o contraseña incorrectos' : undefined;
  } catch {
    return undefined;
  }
}
