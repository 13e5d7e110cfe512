import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { DocumentViewer } from '../../device/document-viewer';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { WebviewService } from '../screen/webview.service';
import { failedRequestMessage } from '../utils/messages';
import { once } from '../utils/once';
import { ApexService, errorWithCode } from './apex.service';
import { HttpService } from './http.service';

const task = 'abrir el documento';

/**
 * Shows the org's documents about the profiles and channels of points of sale. Only signed-in users can
 * download them. Tells the user about every failure.
 */
@Injectable({ providedIn: 'root' })
export class DocumentsService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly viewer = inject(DocumentViewer);
  private readonly webview = inject(WebviewService);

  /**
   * Opens the document about a profile of points of sale. `perfil` is the profile's name in the segmentation,
   * such as "Uno / Dos". The document is then called "Uno_Dos".
   */
  openPerfil(perfil: string): Promise<void> {
    const name = perfil.replace(/\s/g, '').replaceAll('/', '_');
    return this.open(`getPDFPerfiles?perfil=${encodeURIComponent(name)}`, 'perfil.pdf');
  }

  /** Opens the document about a channel of points of sale. `canal` is the channel's code. */
  openCanal(canal: string): Promise<void> {
    return this.open(`getPDFPropuestaValor?propuesta=${encodeURIComponent(canal)}`, 'canal.pdf');
  }

  private open(route: string, name: string): Promise<void> {
    return once(this, async () => {
      if (!this.webview.isOnline()) return;
      const document = await this.loading.whileReading('Cargando pdf...', () => this.load(route));
      if (document)
        await this.attempt(() =>
          this.webview.openOrAskForTap(() => this.viewer.show(document, name)),
        );
    });
  }

  /** Asks the org for the path of the document, then downloads it. */
  private async load(route: string): Promise<Blob | undefined> {
    const response = await this.apex.get<{ fileURL?: string }>(route, {
      extraParses: 1,
      task,
      title: errorWithCode,
    });
    return response && this.attempt(() => this.loadFrom(response.fileURL));
  }

  private async loadFrom(path?: string): Promise<Blob> {
    // Reject a path without a leading slash. It could change the host name, and another server would get the
    // access token.
    if (!path?.startsWith('/')) throw new Error(`No document lies at ${path}`);
    return this.viewer.load(environment.documentUrl + path, {
      Authorization: `Bearer ${this.http.token}`,
    });
  }

  private async attempt<T>(work: () => Promise<T>): Promise<T | undefined> {
    try {
      return await work();
    } catch (error) {
      console.error(error);
      void this.notifications.showAlertAceptar('Error', failedRequestMessage(task, error));
      return undefined;
    }
  }
}
