import { Component, computed, DestroyRef, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { ApexService, errorWithCode } from '../../../../services/org/apex.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { once } from '../../../../services/utils/once';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../../basics/dialog/overlay.directive';
import { sinEspacios, validarMail } from './validar-mail';

interface AddressesResponse {
  emailLst?: { email: string | null }[] | null;
}

/**
 * Dialog for choosing who receives the report of a visit by e-mail. It stays open until the org has sent the
 * e-mail.
 */
@Component({
  selector: 'app-correos-distribuidores-modal',
  templateUrl: 'correos-distribuidores-modal.component.html',
  imports: [DialogComponent, IonButton],
})
export class CorreosDistribuidoresModalComponent extends OverlayDirective implements OnInit {
  readonly idVisita = input.required<string>();

  private readonly apex = inject(ApexService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly notifications = inject(NotificationsService);

  /**
   * E-mail addresses in the fields of the dialog. An address is null until the org has suggested one or the
   * user has typed something. It is an empty text if the user has cleared the field.
   */
  private readonly mailManager = signal<string | null>(null);
  private readonly mailDistribuidor = signal<string | null>(null);
  private readonly otrosMails = signal<string | null>(null);

  protected readonly fields = [
    { title: 'Correo Manager:', mail: this.mailManager },
    { title: 'Correo Distribuidor:', mail: this.mailDistribuidor },
    {
      title: 'Añadir otros correos:',
      mail: this.otrosMails,
      placeholder: 'Añadir otro correo',
    },
  ];
  protected readonly validarMail = validarMail;
  /** Whether an e-mail address looks invalid. The user sees a warning, but can still send the e-mail. */
  protected readonly isWrong = computed(() => this.fields.some(({ mail }) => !validarMail(mail())));
  private readonly hasTriedToSend = signal(false);
  protected readonly isMissing = computed(
    () => this.hasTriedToSend() && this.fields.every(({ mail }) => !sinEspacios(mail())),
  );

  ngOnInit(): void {
    void this.obtenerCorreos();
  }

  protected async deleteModal(send: boolean): Promise<void> {
    await once(this, () => (send ? this.enviarMail() : this.close()));
  }

  /**
   * Fetches the e-mail addresses that the org suggests. Keeps the fields that the user has changed in the
   * meantime.
   */
  private async obtenerCorreos(): Promise<void> {
    const route = `getEmailPDFVisitas?idVisita=${encodeURIComponent(this.idVisita())}`;
    try {
      const { emailLst } = await this.apex.request<AddressesResponse>(route, { extraParses: 1 });
      const [distribuidor, manager] = emailLst ?? [];
      this.mailDistribuidor.update((current) => current ?? distribuidor?.email ?? null);
      this.mailManager.update((current) => current ?? manager?.email ?? null);
    } catch (error) {
      console.error(error);
      // Show no error message if the user has already closed the dialog.
      if (!this.destroyRef.destroyed)
        this.apex.showError(error, { task: 'descargar los correos', title: errorWithCode });
    }
  }

  /**
   * Sends the e-mail. Does not retry, because the org may have sent the e-mail although the response was
   * lost.
   */
  private async enviarMail(): Promise<void> {
    this.hasTriedToSend.set(true);
    if (this.isMissing()) return;
    const mails = [this.mailDistribuidor(), this.mailManager(), this.otrosMails()];
    const emailString = [this.idVisita(), ...mails.map(sinEspacios)].join(';');
    const response = await this.apex.get<{ mensajeRespuesta: string }>(
      `sendEmailServ?emailString=${encodeURIComponent(emailString)}`,
      {
        extraParses: 1,
        loading: 'Enviando correo ...',
        task: 'enviar el correo',
        title: errorWithCode,
      },
    );
    if (!response) return;
    await this.close();
    void this.notifications.showAlertAceptar('Mensaje enviado', response.mensajeRespuesta);
  }
}
