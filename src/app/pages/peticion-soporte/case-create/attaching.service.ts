import { inject, Injectable } from '@angular/core';
import { base64Of } from '../../../device/base64';
import { smallerPicture } from '../../../device/smaller-picture';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { fixNumber } from '../../../services/utils/numbers';
import { maxMegabytes, maxPhotoSide, splitBySize } from './attachments';
import { CaseDrafts } from './case-drafts';

const loadingMessage = 'Cargando ficheros ...';
const errorMessage = 'Error al cargar los ficheros';

/** Attaches files to the draft of a support request. */
@Injectable({ providedIn: 'root' })
export class AttachingService {
  private readonly drafts = inject(CaseDrafts);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  async attach(group: string, selectedFiles: File[]): Promise<void> {
    if (!selectedFiles.length) return this.notifications.showToast(errorMessage);
    const files = await this.loading.during(loadingMessage, () =>
      this.withSmallerPhotos(selectedFiles),
    );
    const { fitting, tooLarge } = splitBySize(files, this.drafts.of(group).files);
    if (tooLarge.length)
      await this.notifications.showAlertAceptar(
        'Aviso',
        `Los ficheros de una petición no pueden pasar de ${fixNumber(maxMegabytes)} MB en total. Sin adjuntar:\n${tooLarge.map(({ name }) => name).join('\n')}`,
      );
    // Keep the loading indicator visible from the first file to the last. Otherwise, it would disappear after
    // each file.
    await this.loading.during(loadingMessage, () => this.attachFiles(group, fitting));
  }

  /** Returns the files, with smaller copies of large photos. Reads one after another, to save memory. */
  private async withSmallerPhotos(selectedFiles: File[]): Promise<File[]> {
    const files: File[] = [];
    for (const file of selectedFiles) files.push(await smallerPicture(file, maxPhotoSide));
    return files;
  }

  /** Attaches the files one after another. Stops at the first file that can't be read. */
  private async attachFiles(group: string, files: File[]): Promise<void> {
    try {
      for (const [index, file] of files.entries()) {
        const progress = `${loadingMessage} ${index + 1} de ${files.length}: ${file.name}`;
        const content = await this.loading.during(progress, () => base64Of(file));
        const attachedFiles = this.drafts.of(group).files ?? [];
        const { name, type: tipo } = file;
        this.drafts.update(group, { files: [...attachedFiles, { name, tipo, file: content }] });
      }
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(errorMessage);
    }
  }
}
