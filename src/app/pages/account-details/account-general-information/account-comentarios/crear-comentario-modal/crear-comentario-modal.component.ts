import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../../components/basics/dialog/overlay.directive';
import { TextareaInputComponent } from '../../../../../components/basics/inputs/textarea-input.component';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../../../services/screen/refused-fields.service';
import { once } from '../../../../../services/utils/once';

const maxLength = 255;

/**
 * Dialog to write or change a comment. It stays open until the org has accepted the text. Returns true, unless
 * it was closed because the session has expired.
 */
@Component({
  selector: 'crear-comentario-modal',
  template: `
    <app-dialog [title]="titulo()" [width]="450" (closed)="closeModal(false)">
      <app-textarea-input
        title="Descripción"
        field="texto"
        [errorText]="lengthError()"
        [(data)]="texto"
      />
      <ion-button (click)="closeModal(true)">{{ titulo() }}</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, IonButton, TextareaInputComponent],
})
export class CrearComentarioModalComponent extends OverlayDirective<true> {
  /** Text of the saved comment. It is empty for a new one. */
  readonly comentario = input('');
  /** Text that the user has entered before, but that could not be saved. The dialog opens with it again. */
  readonly unsavedText = input<string>();
  /** Callback that saves the text and returns whether the dialog can close. */
  readonly guardar = input.required<(texto: string) => Promise<boolean>>();

  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  protected readonly titulo = computed(() =>
    this.comentario() ? 'Modificar Comentario' : 'Añadir Comentario',
  );
  protected readonly texto = linkedSignal(() => this.unsavedText() ?? this.comentario());
  protected readonly lengthError = computed(() => {
    const excess = this.texto().length - maxLength;
    if (excess === 1) return 'Sobra 1 carácter';
    return excess > 0 ? `Sobran ${excess} caracteres` : '';
  });

  protected closeModal(save: boolean): Promise<void> {
    return once(this, async () => {
      const texto = this.texto();
      if (save && this.refusedFields.markMissing(['texto', 'Descripción', texto.trim()])) return;
      if (save && this.lengthError())
        await this.notifications.showAlertAceptar(
          'Aviso',
          'Máximo de 256 caracteres superado. Borre parte del comentario',
        );
      else if (!save || (await this.guardar()(texto))) await this.close(true);
    });
  }
}
