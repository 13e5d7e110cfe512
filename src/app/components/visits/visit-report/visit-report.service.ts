import { inject, Injectable } from '@angular/core';
import { firstValueFrom, race, timer } from 'rxjs';
import { environment } from '../../../../environments/environment';
import { ApexService, errorWithCode } from '../../../services/org/apex.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import { WebviewService } from '../../../services/screen/webview.service';
import { CorreosDistribuidoresModalComponent } from './correos-distribuidores-modal/correos-distribuidores-modal.component';

/**
 * Opens the report that the org creates for a visit, or sends it by e-mail. Tells the user about every
 * failure.
 */
@Injectable({ providedIn: 'root' })
export class VisitReportService {
  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  private readonly webview = inject(WebviewService);

  /**
   * Opens the report of a visit in the system browser. If the org takes longer than seven seconds, the user
   * can continue, and the report opens later.
   */
  async abrirPdf(idVisita: string): Promise<void> {
    await this.loading.whileReading('Cargando pdf...', () => {
      const response = this.apex.get<{ id: string }>(
        `viewPDFVisita?idVisita=${encodeURIComponent(idVisita)}`,
        { extraParses: 1, task: 'abrir el informe', title: errorWithCode },
      );
      // Don't open the report if the user has left the page or signed out in the meantime.
      void response.then((file) => {
        if (file && !this.pages.isObsolete) void this.webview.openSafari(addressOf(file.id));
      });
      return firstValueFrom(race(response, timer(7000)));
    });
  }

  /** Asks the org to send the report of a visit to the owner of the visit by e-mail. */
  async descargarPdf(idVisita: string): Promise<void> {
    const response = await this.apex.get<{ mensajeRespuesta: string }>(
      `sendEmailToOwnerServ?idVisita=${encodeURIComponent(idVisita)}`,
      {
        extraParses: 1,
        loading: 'Descargando pdf...',
        task: 'descargar el informe',
        title: errorWithCode,
      },
    );
    if (response)
      void this.notifications.showAlertAceptar('Descarga Informe', response.mensajeRespuesta);
  }

  /** Opens a dialog in which the user chooses who receives the report by e-mail. */
  async sendMail(idVisita: string): Promise<void> {
    await this.notifications.openModal(CorreosDistribuidoresModalComponent, { idVisita });
  }
}

const addressOf = (file: string) =>
  `${environment.fileDownloadUrl}/servlet/servlet.FileDownload?file=${encodeURIComponent(file)}`;
