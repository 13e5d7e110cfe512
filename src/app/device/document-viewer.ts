import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { FileViewer } from '@capacitor/file-viewer';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { base64Of } from './base64';
import { encodeAddress } from './encode-address';
import { openWindow } from './open-window';

/** Fetches a PDF document and shows it to the user. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new TabletViewer() : new BrowserViewer()),
})
export abstract class DocumentViewer {
  /** Fetches a document. Pass a token in `headers`, never in the address. */
  async load(url: string, headers: Record<string, string> = {}): Promise<Blob> {
    const response = await fetch(encodeAddress(url), { headers, credentials: 'omit' });
    if (!response.ok) throw new Error(`The document was answered with status ${response.status}`);
    const document = await response.blob();
    // After the session has expired, some servers return their sign-in page instead of the document, with a
    // success status.
    if ((await document.slice(0, 4).text()) !== '%PDF')
      throw new Error('The answer is no document');
    return document.slice(0, document.size, 'application/pdf');
  }

  /** Opens the document. Rejects with `WindowBlocked` if the browser blocks the new window. */
  abstract show(document: Blob, name: string): Promise<void>;
}

class BrowserViewer extends DocumentViewer {
  async show(document: Blob): Promise<void> {
    openWindow(URL.createObjectURL(document));
  }
}

class TabletViewer extends DocumentViewer {
  async show(document: Blob, name: string): Promise<void> {
    const { uri } = await Filesystem.writeFile({
      path: name,
      directory: Directory.Cache,
      data: await base64Of(document),
    });
    await FileViewer.openDocumentFromLocalPath({ path: uri });
  }
}
