import { inject, Injectable } from '@angular/core';
import { base64Of } from '../../../device/base64';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { fixNumber } from '../../../services/utils/numbers';
import { maxMegabytes, splitBySize } from './attachments';
import { CaseDrafts } from './case-drafts';

const reading = 'Cargando ficheros ...';
const failure = 'Error al cargar los ficheros';

/** Service that reads the files that the user attaches to a support request. */
@Injectable({ providedIn: 'root' })
export class AttachingService {
  private readonly drafts = inject(CaseDrafts);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  async attach(group: string, picked: File[]): Promise<void> {
    if (!picked.length) return this.notifications.showToast(failure);
    const { fitting, tooLarge } = splitBySize(picked, this.drafts.of(group).files);
    if (tooLarge.length)
      await this.notifications.showAlertAceptar(
        'Aviso',
        `Los ficheros de una petición no pueden pasar de ${fixNumber(maxMegabytes)} MB en total. Sin adjuntar:\n${tooLarge.map(({ name }) => name).join('\n')}`,
      );
    // Keep one loading indicator from the first file to the last.
    await this.loading.during(reading, () => this.read(group, fitting));
  }

  /** Attaches the files one after another. Stops at the first file that can't be read. */
  private async read(group: string, files: File[]): Promise<void> {
    try {
      for (const [place, file] of files.entries()) {
        const progress = `${reading} ${place + 1} de ${files.length}: ${file.name}`;
        const content = await this.loading.during(progress, () => base64Of(file));
        const attached = this.drafts.of(group).files ?? [];
        const { name, type: tipo } = file;
        this.drafts.note(group, { files: [...attached, { name, tipo, file: content }] });
      }
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(failure);
    }
  }
}
