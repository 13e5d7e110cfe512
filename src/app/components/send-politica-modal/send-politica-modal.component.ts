import { Component, inject, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { NotificationsService } from '../../services/notifications.service';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { TextareaInputComponent } from '../inputs/textarea-input.component';

/** Asks for the comment with which conditions are requested, and closes with it. */
@Component({
  selector: 'send-politica-modal',
  template: `
    <app-dialog title="Solicitar Condiciones" [width]="450" (closed)="close()">
      <app-textarea-input title="Comentarios" [(data)]="comentarios" />
      <ion-button (click)="closeModal()">Solicitar</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, IonButton, TextareaInputComponent],
})
export class SendPoliticaModalComponent extends OverlayDirective<string> {
  /** Begins with that of a request that has failed. */
  readonly comentarios = model('');

  private readonly notifications = inject(NotificationsService);

  protected async closeModal(): Promise<void> {
    if (this.comentarios()) await this.close(this.comentarios());
    else
      await this.notifications.showToast(
        'Es necesario incluir un comentario para solicitar las condiciones',
      );
  }
}
