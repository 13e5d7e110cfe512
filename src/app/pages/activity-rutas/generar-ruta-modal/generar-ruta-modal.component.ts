import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/basics/inputs/select-input/select-option';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';

interface Schedule {
  /** A day of the week. */
  fechaRuta: string;
  rutaId: string;
}

/** Chooses a route, and the week for its visits. */
@Component({
  selector: 'generar-ruta-modal',
  templateUrl: 'generar-ruta-modal.component.html',
  styleUrl: 'generar-ruta-modal.component.css',
  imports: [DialogComponent, IonButton, SelectInputComponent],
})
export class GenerarRutaModalComponent extends OverlayDirective<Schedule> {
  readonly ruta = input<SelectOption[]>([]);
  readonly lunes = input<SelectOption[]>([]);

  protected rutaId = '';
  protected readonly fechaRuta = linkedSignal(() => this.lunes()[0]?.value);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  protected volcar(): void {
    if (this.refusedFields.markMissing(['idRuta', 'Ruta', this.rutaId]))
      void this.notifications.showToast('Debe seleccionar una ruta');
    else void this.close({ fechaRuta: this.fechaRuta(), rutaId: this.rutaId });
  }
}
