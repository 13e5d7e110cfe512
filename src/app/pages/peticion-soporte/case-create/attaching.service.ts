import { inject, Injectable } from '@angular/core';
import { base64Of } from '../../../device/base64';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { fixNumber } from '../../../services/utils/numbers';
import { mostMegabytes, sortBySize } from './attachments';
import { BegunCases } from './begun-cases';

const reading = 'Cargando ficheros ...';
const failure = 'Error al cargar los ficheros';

/** Reads the files that the user attaches to a request, one after another. */
@Injectable({ providedIn: 'root' })
export class AttachingService {
  private readonly begun = inject(BegunCases);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  async attach(group: string, picked: File[]): Promise<void> {
    if (!picked.length) return this.notifications.showToast(failure);
    const { fitting, tooLarge } = sortBySize(picked, this.begun.of(group).files);
    if (tooLarge.length)
      await this.notifications.showAlertAceptar(
        'Aviso',
        `Los ficheros de una petición no pueden pasar de ${fixNumber(mostMegabytes)} MB en total. Sin adjuntar:\n${tooLarge.map(({ name }) => name).join('\n')}`,
      );
    // One indicator from the first to the last of them.
    await this.loading.during(reading, () => this.read(group, fitting));
  }

  /** After one that cannot be read, the others are left. */
  private async read(group: string, files: File[]): Promise<void> {
    try {
      for (const [place, file] of files.entries()) {
        const progress = `${reading} ${place + 1} de ${files.length}: ${file.name}`;
        const content = await this.loading.during(progress, () => base64Of(file));
        const attached = this.begun.of(group).files ?? [];
        const { name, type: tipo } = file;
        this.begun.note(group, { files: [...attached, { name, tipo, file: content }] });
      }
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(failure);
    }
  }
}
