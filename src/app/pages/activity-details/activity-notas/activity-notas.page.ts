import { Component, computed, inject, input, resource } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { IconButtonComponent } from '../../../components/basics/icon-button.component';
import { RetryComponent } from '../../../components/basics/retry.component';
import { editIconPath, iconCruzVerde } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import type { ListedText, NewText } from '../../../services/org/listed-texts';
import { UnsavedTexts } from '../../../services/saving/unsaved-texts';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { once } from '../../../services/utils/once';
import { isPlanned } from '../../../services/utils/visit-types';
import { OrgVisitService } from '../../../services/visits/visit-closing/org-visit.service';
import { AddNotasModalComponent } from './add-notas-modal.component';
import { NotasService } from './notas.service';

/**
 * Texts for each kind of request: `loading` is shown during the request. If it fails, `task` completes the
 * message "Algo ha fallado en el servicio para …".
 */
const requestTexts = {
  list: { loading: 'Descargando notas...', task: 'obtener las notas de una visita' },
  create: { loading: 'Creando nota...', task: 'añadir nota' },
  modify: { loading: 'Modificando nota...', task: 'modificar nota' },
};

/** "Notas de la visita": notes about a visit, which are stored in the org. */
@Component({
  selector: 'page-activity-notas',
  templateUrl: 'activity-notas.page.html',
  styleUrl: 'activity-notas.page.css',
  host: { class: 'card block' },
  imports: [IconButtonComponent, IonButton, RetryComponent],
})
export class ActivityNotasPage {
  readonly eventSF = input.required<Event>();
  /**
   * Whether the visit was opened only for its notes. The user can then add notes even if the visit is closed.
   */
  readonly tengoQueVolver = input(false);

  private readonly orgVisits = inject(OrgVisitService);
  private readonly loading = inject(LoadingService);
  private readonly notes = inject(NotasService);
  private readonly notifications = inject(NotificationsService);
  private readonly unsavedTexts = inject(UnsavedTexts);

  protected readonly pictures = { editIconPath, iconCruzVerde };
  private readonly isPlanned = computed(() => isPlanned(this.eventSF()));
  /** Whether the user can add a note, or save one that could not be saved before the visit was closed. */
  protected readonly canAdd = computed(
    () => this.tengoQueVolver() || this.isPlanned() || this.unsavedTexts.has(this.idVisita()),
  );
  /**
   * ID of the visit. The notes are reloaded only when the ID changes. The visit itself is replaced by a new
   * copy whenever the user types something.
   */
  private readonly idVisita = computed(() => this.eventSF().Id);
  protected readonly notas = resource({
    params: () => this.idVisita(),
    loader: ({ params, abortSignal }) => this.obtenerNotasPorVisita(params, abortSignal),
  });

  protected addNota(): Promise<void> {
    return this.edit('', this.idVisita(), true, (nota, draft) => this.crearNota(nota, draft));
  }

  protected updateNota(nota: ListedText): Promise<void> {
    return this.edit(nota.text, nota.ids[0], this.isPlanned(), (text) =>
      this.modificarNota(text, nota),
    );
  }

  private async obtenerNotasPorVisita(
    idVisita: string,
    abortSignal: AbortSignal,
  ): Promise<ListedText[] | undefined> {
    const { loading, task } = requestTexts.list;
    try {
      return await this.loading.whileReading(loading, () => this.notes.list(idVisita), abortSignal);
    } catch (error) {
      if (await this.orgVisits.exists(idVisita)) void this.notes.showError(error, task);
      throw error;
    }
  }

  private crearNota(nota: string, draft: NewText): Promise<boolean> {
    return this.save('create', (idVisita) => this.notes.create(idVisita, nota, draft));
  }

  private modificarNota(text: string, nota: ListedText): Promise<boolean> {
    return this.save('modify', (idVisita) => this.notes.modify(idVisita, text, nota));
  }

  /**
   * Lets the user edit a note, and saves it. After a failure, opens the dialog again with the user's text,
   * until the org has accepted it or the user gives up. `id` is the key of the text in `UnsavedTexts`.
   */
  private edit(
    textoNota: string,
    id: string,
    isPlanned: boolean,
    save: (nota: string, draft: NewText) => Promise<boolean>,
  ): Promise<void> {
    return once(this, async () => {
      const owner = this.idVisita();
      const existingIds = this.notas.hasValue()
        ? this.notas.value().flatMap(({ ids }) => ids)
        : undefined;
      const { text, newText = { existingIds } } = this.unsavedTexts.of(id);
      if (text !== undefined && !isPlanned) {
        await this.notifications.showAlertAceptar(
          'Aviso',
          `La actividad ya está cerrada. Este cambio de la nota no se ha guardado:\n${text}`,
        );
        this.unsavedTexts.forget(id);
      }
      let unsavedText = isPlanned ? text : undefined;
      for (;;) {
        const inputs = { textoNota, unsavedText, isPlanned };
        const edited = await this.notifications.openModal(AddNotasModalComponent, inputs);
        // If the dialog was closed because the session has expired, there is no result, and the text is kept.
        if (edited && !edited.añadir) this.unsavedTexts.forget(id);
        if (!edited?.añadir) break;
        unsavedText = edited.nota;
        this.unsavedTexts.update(id, { object: 'Nota', owner, text: unsavedText, newText });
        if (await save(unsavedText, newText)) return this.unsavedTexts.forget(id);
      }
      // Reload the notes, because the org may have saved the text although its response was lost.
      if (unsavedText !== undefined) this.notas.reload();
    });
  }

  private async save(
    action: 'create' | 'modify',
    send: (idVisita: string) => Promise<ListedText[]>,
  ): Promise<boolean> {
    const { loading, task } = requestTexts[action];
    const idVisita = this.idVisita();
    try {
      const notas = await this.loading.during(loading, () => send(idVisita));
      if (idVisita === this.idVisita()) this.notas.set(notas);
      return true;
    } catch (error) {
      // If the visit was deleted, the note is no longer needed, so the dialog can close.
      if (!(await this.orgVisits.exists(idVisita))) return true;
      await this.notes.showError(error, task);
      return false;
    }
  }
}
