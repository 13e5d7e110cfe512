import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../../../components/basics/inputs/select-input/select-option';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../../../services/screen/refused-fields.service';

/** Dialog to select one distributor for all displayed policy lines. Closes with the ID of the distributor. */
@Component({
  selector: 'seleccionar-distribuidor-modal',
  template: `
    <app-dialog title="DISTRIBUIDOR" [width]="450" (closed)="close()">
      <app-select-input
        title="Selecciona un distribuidor"
        field="distribuidor"
        [values]="distribuidorSelect()"
        [(data)]="distribuidor"
      />
      <ion-button (click)="aplicar()">Aplicar a todos</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, IonButton, SelectInputComponent],
})
export class SeleccionarDistribuidorModalComponent extends OverlayDirective<string> {
  readonly distribuidorSelect = input<SelectOption[]>([]);

  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  protected readonly distribuidor = signal('');

  protected async aplicar(): Promise<void> {
    if (this.refusedFields.markMissing(['distribuidor', 'Distribuidor', this.distribuidor()]))
      await this.notifications.showToast('Debe seleccionar un distribuidor');
    else await this.close(this.distribuidor());
  }
}
