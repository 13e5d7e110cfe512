import { Component, inject, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../../components/basics/dialog/overlay.directive';
import { TextareaInputComponent } from '../../../../../components/basics/inputs/textarea-input.component';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../../../services/screen/refused-fields.service';

/** Dialog in which the user types a comment for an approval request. Closes with the comment. */
@Component({
  selector: 'send-politica-modal',
  template: `
    <app-dialog title="Solicitar Condiciones" [width]="450" (closed)="close()">
      <app-textarea-input title="Comentarios" field="comentarios" [(data)]="comentarios" />
      <ion-button (click)="closeModal()">Solicitar</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, IonButton, TextareaInputComponent],
})
export class SendPoliticaModalComponent extends OverlayDirective<string> {
  /**
   * Comment that the user types. If the previous approval request has failed, the field already contains the
   * comment of that request.
   */
  readonly comentarios = model('');

  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  protected async closeModal(): Promise<void> {
    if (this.refusedFields.markMissing(['comentarios', 'Comentarios', this.comentarios()]))
      await this.notifications.showToast(
        'Es necesario incluir un comentario para solicitar las condiciones',
      );
    else await this.close(this.comentarios());
  }
}
