import { inject, Injectable } from '@angular/core';
import { firstValueFrom, race, timer } from 'rxjs';
import { environment } from '../../../../environments/environment';
import { ApexService, errorWithCode } from '../../../services/org/apex.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { WebviewService } from '../../../services/screen/webview.service';
import { AuthService } from '../../../services/session/auth.service';
import { CorreosDistribuidoresModalComponent } from './correos-distribuidores-modal/correos-distribuidores-modal.component';

/** The report that the org writes of a visit. Whatever goes wrong, the user has been told. */
@Injectable({ providedIn: 'root' })
export class VisitReportService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly auth = inject(AuthService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);

  /** Opens it in the system browser. After seven seconds the user can go on, and it opens when it comes. */
  async abrirPdf(idVisita: string): Promise<void> {
    const session = this.auth.oAuthResponse;
    const answer = this.apex.get<{ id: string }>(
      `viewPDFVisita?idVisita=${encodeURIComponent(idVisita)}`,
      { texts: 1, task: 'abrir el informe', title: errorWithCode },
    );
    await this.loading.during('Cargando pdf...', () => firstValueFrom(race(answer, timer(7000))));
    // Not once the user has signed out.
    void answer.then((file) => {
      if (file && session === this.auth.oAuthResponse)
        void this.webview.openSafari(addressOf(file.id));
    });
  }

  /** The org mails it to the owner of the visit. */
  async descargarPdf(idVisita: string): Promise<void> {
    const answer = await this.apex.get<{ mensajeRespuesta: string }>(
      `sendEmailToOwnerServ?idVisita=${encodeURIComponent(idVisita)}`,
      {
        texts: 1,
        loading: 'Descargando pdf...',
        task: 'descargar el informe',
        title: errorWithCode,
      },
    );
    if (answer)
      void this.notifications.showAlertAceptar('Descarga Informe', answer.mensajeRespuesta);
  }

  /** The user chooses whom the org mails it to. */
  async sendMail(idVisita: string): Promise<void> {
    await this.notifications.openModal(CorreosDistribuidoresModalComponent, { idVisita });
  }
}

const addressOf = (file: string) =>
  `${environment.fileDownloadUrl}/servlet/servlet.FileDownload?file=${encodeURIComponent(file)}`;
