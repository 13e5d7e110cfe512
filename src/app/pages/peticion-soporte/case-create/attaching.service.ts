import { inject, Injectable } from '@angular/core';
import { base64Of } from '../../../device/base64';
import { smallerPicture } from '../../../device/smaller-picture';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import { fixNumber } from '../../../services/utils/numbers';
import { fits, maxMegabytes, maxPhotoPixels } from './attachments';
import { CaseDrafts } from './case-drafts';

const loadingMessage = 'Cargando ficheros ...';
const errorMessage = 'Error al cargar los ficheros';

/** Attaches files to the draft of a support request. */
@Injectable({ providedIn: 'root' })
export class AttachingService {
  private readonly drafts = inject(CaseDrafts);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);

  async attach(group: string, selectedFiles: File[]): Promise<void> {
    if (!selectedFiles.length) return this.notifications.showToast(errorMessage);
    // Keep the loading indicator visible from the first file to the last. Otherwise, it would disappear after
    // each file.
    const tooLarge = await this.loading.during(loadingMessage, () =>
      this.attachFiles(group, selectedFiles),
    );
    if (tooLarge.length)
      await this.notifications.showAlertAceptar(
        'Aviso',
        `Los ficheros de una petición no pueden pasar de ${fixNumber(maxMegabytes)} MB en total. Sin adjuntar:\n${tooLarge.join('\n')}`,
      );
  }

  /**
   * Attaches the files one after another, and returns the names of those that are too large. Stops at the first
   * file that can't be read.
   */
  private async attachFiles(group: string, files: File[]): Promise<string[]> {
    const tooLarge: string[] = [];
    try {
      for (const [index, file] of files.entries()) {
        const progress = `${loadingMessage} ${index + 1} de ${files.length}: ${file.name}`;
        const isAttached = await this.loading.during(progress, () => this.attachFile(group, file));
        if (!isAttached) tooLarge.push(file.name);
      }
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(errorMessage);
    }
    return tooLarge;
  }

  /** Attaches a file, or a smaller copy of a photo. Returns false if it is too large. */
  private async attachFile(group: string, selectedFile: File): Promise<boolean> {
    const file = await smallerPicture(selectedFile, maxPhotoPixels);
    if (!fits(file, this.drafts.of(group).files)) return false;
    const content = await base64Of(file);
    // The draft belongs to the next user if this one has signed out in the meantime.
    if (this.pages.isSignedOut) return true;
    const { name, type: tipo } = file;
    const attachedFiles = this.drafts.of(group).files ?? [];
    this.drafts.update(group, { files: [...attachedFiles, { name, tipo, file: content }] });
    return true;
  }
}
