import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { DocumentViewer } from '../../device/document-viewer';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { WebviewService } from '../screen/webview.service';
import { failedRequest } from '../utils/messages';
import { once } from '../utils/once';
import { ApexService, errorWithCode } from './apex.service';
import { HttpService } from './http.service';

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

  private open(route: string, name: string): Promise<void> {
    return once(this, async () => {
      if (!this.webview.isOnline()) return;
      const document = await this.loading.during('Cargando pdf...', () => this.load(route));
      if (document)
        await this.attempt(() => this.webview.withTap(() => this.viewer.show(document, name)));
    });
  }

  /** The route tells where the document lies. */
  private async load(route: string): Promise<Blob | undefined> {
    const place = await this.apex.get<{ fileURL?: string }>(route, {
      texts: 1,
      task,
      title: errorWithCode,
    });
    return place && this.attempt(() => this.loadFrom(place.fileURL));
  }

  private async loadFrom(path?: string): Promise<Blob> {
    // Behind anything but a slash, the token would go to another server.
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
      void this.notifications.showAlertAceptar('Error', failedRequest(task, error));
      return undefined;
    }
  }
}
