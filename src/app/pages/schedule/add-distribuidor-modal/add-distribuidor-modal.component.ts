import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/dialog/dialog.component';
import { OverlayDirective } from '../../../components/dialog/overlay.directive';
import { SelectInputComponent } from '../../../components/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/inputs/select-input/select-option';
import { UserDataService } from '../../../services/data/user-data.service';
import { HttpService } from '../../../services/http.service';
import { LoadingService } from '../../../services/loading.service';
import { NotificationsService } from '../../../services/notifications.service';
import { failedRequest } from '../../../services/utils/messages';

interface Answer {
  respuesta?: { codigoRespuesta?: string | number; mensajeRespuesta?: string };
  distribuidor: { id: string; nombre: string }[];
}

/** Asks which distributor the user goes out with. It closes with the distributor's id, or with nothing. */
@Component({
  selector: 'app-add-distribuidor-modal',
  templateUrl: 'add-distribuidor-modal.component.html',
  imports: [DialogComponent, IonButton, SelectInputComponent],
})
export class AddDistribuidorModalComponent extends OverlayDirective<string> implements OnInit {
  /** Nothing until the org has answered. */
  protected distribuidorList?: SelectOption[];
  protected idDistribuidor = '';

  private readonly http = inject(HttpService);
  private readonly users = inject(UserDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  async ngOnInit(): Promise<void> {
    this.distribuidorList = await this.obtenerDistribuidores();
  }

  /** None when the org refuses; the user is told. */
  private async obtenerDistribuidores(): Promise<SelectOption[]> {
    try {
      const text = await this.loading.during('Cargando distribuidores ...', () =>
        this.http.getApexRest<string>(`getDistribuidorRecurrencia?userId=${this.users.userId}`),
      );
      // The service wraps its answer in two texts more than others.
      const { respuesta, distribuidor } = JSON.parse(JSON.parse(text)) as Answer;
      const { codigoRespuesta: code, mensajeRespuesta = '' } = respuesta ?? {};
      if (Number(code) === 200)
        return distribuidor.map(({ id, nombre }) => ({ value: id, label: nombre }));
      void this.notifications.showAlertAceptar(code ? `Error: ${code}` : 'Error', mensajeRespuesta);
    } catch (error) {
      console.error(error);
      void this.notifications.showAlertAceptar(
        'Error',
        failedRequest('obtener los distribuidores'),
      );
    }
    return [];
  }
}
