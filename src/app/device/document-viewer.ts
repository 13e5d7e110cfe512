import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { FileViewer } from '@capacitor/file-viewer';
import { Directory, Filesystem } from '@capacitor/filesystem';

/** Fetches a document and shows it to the user. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new TabletViewer() : new BrowserViewer()),
})
export abstract class DocumentViewer {
  /** `headers` carry what opens the document, such as a token; it never stands in the address. */
  async open(url: string, name: string, headers: Record<string, string> = {}): Promise<void> {
    const response = await fetch(url, { headers, credentials: 'omit' });
    if (!response.ok) throw new Error(`The document was answered with status ${response.status}`);
    await this.show(await response.blob(), name);
  }

  protected abstract show(document: Blob, name: string): Promise<void>;
}

class BrowserViewer extends DocumentViewer {
  protected async show(document: Blob): Promise<void> {
    window.open(URL.createObjectURL(document), '_blank');
  }
}

class TabletViewer extends DocumentViewer {
  protected async show(document: Blob, name: string): Promise<void> {
    const { uri } = await Filesystem.writeFile({
      path: name,
      directory: Directory.Cache,
      data: await base64(document),
    });
    await FileViewer.openDocumentFromLocalPath({ path: uri });
  }
}

function base64(document: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve((reader.result as string).split(',')[1]);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(document);
  });
}
