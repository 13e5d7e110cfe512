import { inject, Injectable } from '@angular/core';
import { environment } from '../../environments/environment';
import { DocumentViewer } from '../device/document-viewer';
import { ApexService, errorWithCode } from './apex.service';
import { HttpService } from './http.service';
import { LoadingService } from './loading.service';
import { NotificationsService } from './notifications.service';
import { failedRequest } from './utils/messages';
import { once } from './utils/once';
import { WebviewService } from './webview.service';

const task = 'abrir el documento';

/**
 * Shows the org's documents on profiles and channels, which it gives only to its users. Whatever goes
 * wrong, the user has been told.
 */
@Injectable({ providedIn: 'root' })
export class DocumentsService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly viewer = inject(DocumentViewer);
  private readonly webview = inject(WebviewService);

  /** Takes the profile as a segmentation holds it: the document on "Uno / Dos" is "Uno_Dos". */
  openPerfil(perfil: string): Promise<void> {
    const name = perfil.replace(/\s/g, '').replaceAll('/', '_');
    return this.open(`getPDFPerfiles?perfil=${encodeURIComponent(name)}`, 'perfil.pdf');
  }

  /** Takes the channel's code. */
  openCanal(canal: string): Promise<void> {
    return this.open(`getPDFPropuestaValor?propuesta=${encodeURIComponent(canal)}`, 'canal.pdf');
  }

  /** The route tells where the document lies. */
  private open(route: string, name: string): Promise<void> {
    return once(this, async () => {
      if (this.webview.isOnline())
        await this.loading.during('Cargando pdf...', async () => {
          const place = await this.apex.get<{ fileURL?: string }>(route, {
            texts: 1,
            task,
            title: errorWithCode,
          });
          if (place) await this.show(place.fileURL, name);
        });
    });
  }

  private async show(path: string | undefined, name: string): Promise<void> {
    try {
      // Behind anything but a slash, the token would go to another server.
      if (!path?.startsWith('/')) throw new Error(`No document lies at ${path}`);
      await this.viewer.open(environment.documentUrl + path, name, {
        Authorization: `Bearer ${this.http.token}`,
      });
    } catch (error) {
      console.error(error);
      void this.notifications.showAlertAceptar('Error', failedRequest(task, error));
    }
  }
}
