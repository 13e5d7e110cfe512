import { Component, computed, inject, input, resource } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { IconButtonComponent } from '../../../../components/basics/icon-button.component';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { editIconPath, iconCruzVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import type { NewText } from '../../../../services/org/listed-texts';
import { UnsavedTexts } from '../../../../services/saving/unsaved-texts';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { ChangedElsewhere } from '../../../../services/utils/messages';
import { ComentariosService, type Comentario } from './comentarios.service';
import { CrearComentarioModalComponent } from './crear-comentario-modal/crear-comentario-modal.component';

/**
 * Texts for each kind of request: `loading` is shown during the request. If it fails, `task` completes the
 * message "Algo ha fallado en el servicio para …".
 */
const requestTexts = {
  list: { loading: 'Descargando comentarios...', task: 'obtener los comentarios' },
  create: { loading: 'Creando comentario...', task: 'añadir comentarios' },
  modify: { loading: 'Modificando comentario...', task: 'modificar el comentario' },
};
type RequestTexts = (typeof requestTexts)[keyof typeof requestTexts];

/** "Comentarios": comments that users have written about a point of sale. */
@Component({
  selector: 'page-account-comentarios',
  templateUrl: 'account-comentarios.page.html',
  styleUrl: 'account-comentarios.page.css',
  host: { class: 'card block' },
  imports: [IconButtonComponent, IonButton, RetryComponent],
  providers: [ComentariosService],
})
export class AccountComentariosPage {
  readonly account = input.required<Account>();

  private readonly comments = inject(ComentariosService);
  private readonly dates = inject(DateUtilsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly unsavedTexts = inject(UnsavedTexts);

  protected readonly pictures = { editIconPath, iconCruzVerde };
  private readonly idCuenta = computed(() => this.account().Id);
  protected readonly comentarios = resource({
    params: () => this.idCuenta(),
    loader: ({ params, abortSignal }) => this.obtenerComentarios(params, abortSignal),
  });

  protected crearComentario(): Promise<void> {
    return this.edit('', this.idCuenta(), requestTexts.create, (texto, draft) =>
      this.comments.create(this.idCuenta(), texto, draft),
    );
  }

  protected updateComentario(comentario: Comentario): Promise<void> {
    return this.edit(comentario.text, comentario.ids[0], requestTexts.modify, (texto) =>
      this.comments.modify(this.idCuenta(), texto, comentario),
    );
  }

  protected obtenerFechaFormateada(fecha: string | null): string {
    return this.dates.formatDayAndMonthName(fecha);
  }

  private async obtenerComentarios(
    idCuenta: string,
    abortSignal: AbortSignal,
  ): Promise<Comentario[] | undefined> {
    try {
      return await this.loading.whileReading(
        requestTexts.list.loading,
        () => this.comments.list(idCuenta),
        abortSignal,
      );
    } catch (error) {
      void this.comments.showError(error, requestTexts.list.task);
      throw error;
    }
  }

  /** Lets the user edit a comment. `id` is the key of the text in `UnsavedTexts`. */
  private async edit(
    comentario: string,
    id: string,
    texts: RequestTexts,
    send: (texto: string, draft: NewText) => Promise<Comentario[]>,
  ): Promise<void> {
    const owner = this.idCuenta();
    const existingIds = this.comentarios.hasValue()
      ? this.comentarios.value().flatMap(({ ids }) => ids)
      : undefined;
    const { text: unsavedText, newText = { existingIds } } = this.unsavedTexts.of(id);
    let isUnconfirmed = false;
    const guardar = async (texto: string) => {
      this.unsavedTexts.update(id, { object: 'Comentario', owner, text: texto, newText });
      try {
        this.comentarios.set(await this.loading.during(texts.loading, () => send(texto, newText)));
        isUnconfirmed = false;
        this.unsavedTexts.forget(id);
      } catch (error) {
        isUnconfirmed = true;
        await this.comments.showError(error, texts.task);
        if (error instanceof ChangedElsewhere) return true;
      }
      return !isUnconfirmed;
    };
    const inputs = { comentario, unsavedText, guardar };
    const isClosedByUser = await this.notifications.openModal(
      CrearComentarioModalComponent,
      inputs,
    );
    // If the dialog was closed because the session has expired, the text is kept.
    if (isClosedByUser) this.unsavedTexts.forget(id);
    // The org may have saved the text although its response was lost, so refresh the list. If the refresh
    // fails, the page keeps showing the current list.
    if (isUnconfirmed)
      await this.comments
        .list(this.idCuenta())
        .then((comentarios) => this.comentarios.set(comentarios), console.error);
  }
}
