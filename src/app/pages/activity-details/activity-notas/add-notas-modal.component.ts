import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { TextareaInputComponent } from '../../../components/basics/inputs/textarea-input.component';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { once } from '../../../services/utils/once';

/** Maximum length of a note in the org. */
const maxLength = 256;

/** Result of the dialog: whether to save the note, and its text. */
export interface EditedNota {
  añadir: boolean;
  nota: string;
}

/** Dialog to write a note, or to read one if the visit is closed. */
@Component({
  selector: 'add-notas-modal',
  template: `
    <app-dialog [title]="titulo()" [width]="450" (closed)="closeModal(false)">
      <app-textarea-input
        title="Descripción"
        field="nota"
        [disabled]="!isPlanned()"
        [(data)]="nota"
      />
      @if (isPlanned()) {
        <ion-button (click)="closeModal(true)">{{ titulo() }}</ion-button>
      }
    </app-dialog>
  `,
  imports: [DialogComponent, IonButton, TextareaInputComponent],
})
export class AddNotasModalComponent extends OverlayDirective<EditedNota> {
  /** Text of the note in the org. Empty for a new note. */
  readonly textoNota = input('');
  /** Text that the user has entered before, but that could not be saved. The dialog opens with it again. */
  readonly unsavedText = input<string>();
  readonly isPlanned = input(true);

  protected readonly nota = linkedSignal(() => this.unsavedText() ?? this.textoNota());
  protected readonly titulo = computed(() => (this.textoNota() ? 'Modificar Nota' : 'Añadir Nota'));

  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  protected closeModal(save: boolean): Promise<void> {
    return once(this, async () => {
      const isNew = save && !this.textoNota();
      if (isNew && this.refusedFields.markMissing(['nota', 'Descripción', this.nota().trim()]))
        return;
      if (save && this.nota().length > maxLength)
        await this.notifications.showAlertAceptar(
          'Aviso',
          `Máximo de ${maxLength} caracteres superado. Borre parte de la nota`,
        );
      else await this.close({ añadir: save, nota: this.nota() });
    });
  }
}
