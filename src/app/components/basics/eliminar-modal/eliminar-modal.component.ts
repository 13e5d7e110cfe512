import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';

/** Dialog that asks the user to confirm a deletion. Returns true if they do. */
@Component({
  selector: 'eliminar-modal',
  template: `
    <app-dialog [title]="titulo()" [width]="450" (closed)="close()">
      {{ subtitulo() }}
      <ion-button (click)="close()">Cancelar</ion-button>
      <ion-button fill="outline" (click)="close(true)">Eliminar</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, IonButton],
})
export class EliminarModalComponent extends OverlayDirective<boolean> {
  readonly titulo = input('');
  readonly subtitulo = input('');
}
