import { Component, computed, DestroyRef, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { ApexService, errorWithCode } from '../../../../services/org/apex.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { once } from '../../../../services/utils/once';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../../basics/dialog/overlay.directive';
import { sinEspacios, validarMail } from './validar-mail';

interface Answer {
  emailLst?: { email: string | null }[] | null;
}

/** Asks whom the org is to mail the report of a visit to. It stays open until the org has done so. */
@Component({
  selector: 'app-correos-distribuidores-modal',
  templateUrl: 'correos-distribuidores-modal.component.html',
  imports: [DialogComponent, IonButton],
})
export class CorreosDistribuidoresModalComponent extends OverlayDirective implements OnInit {
  readonly idVisita = input.required<string>();

  private readonly apex = inject(ApexService);
  private readonly life = inject(DestroyRef);
  private readonly notifications = inject(NotificationsService);

  /** Nothing until the org has answered or the user has typed, who may also empty a field. */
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
  /** The user is told, and can send it all the same. */
  protected readonly isWrong = computed(() => this.fields.some(({ mail }) => !validarMail(mail())));
  private readonly isTried = signal(false);
  protected readonly isMissing = computed(
    () => this.isTried() && this.fields.every(({ mail }) => !sinEspacios(mail())),
  );

  ngOnInit(): void {
    void this.obtenerCorreos();
  }

  protected async deleteModal(send: boolean): Promise<void> {
    await once(this, () => (send ? this.enviarMail() : this.close()));
  }

  /** What the user has typed meanwhile stays. */
  private async obtenerCorreos(): Promise<void> {
    const route = `getEmailPDFVisitas?idVisita=${encodeURIComponent(this.idVisita())}`;
    try {
      const { emailLst } = await this.apex.request<Answer>(route, { texts: 1 });
      const [distribuidor, manager] = emailLst ?? [];
      this.mailDistribuidor.update((typed) => typed ?? distribuidor?.email ?? null);
      this.mailManager.update((typed) => typed ?? manager?.email ?? null);
    } catch (error) {
      console.error(error);
      // Whoever has closed the dialog does not want them any more.
      if (!this.life.destroyed)
        this.apex.tell(error, { task: 'descargar los correos', title: errorWithCode });
    }
  }

  /** Sent once for each tap: when the answer is lost, the mail may have gone out. */
  private async enviarMail(): Promise<void> {
    this.isTried.set(true);
    if (this.isMissing()) return;
    const mails = [this.mailDistribuidor(), this.mailManager(), this.otrosMails()];
    const emailString = [this.idVisita(), ...mails.map(sinEspacios)].join(';');
    const answer = await this.apex.get<{ mensajeRespuesta: string }>(
      `sendEmailServ?emailString=${encodeURIComponent(emailString)}`,
      { texts: 1, loading: 'Enviando correo ...', task: 'enviar el correo', title: errorWithCode },
    );
    if (!answer) return;
    await this.close();
    void this.notifications.showAlertAceptar('Mensaje enviado', answer.mensajeRespuesta);
  }
}
