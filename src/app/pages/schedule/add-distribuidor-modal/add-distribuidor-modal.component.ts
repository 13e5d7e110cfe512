import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/dialog/dialog.component';
import { OverlayDirective } from '../../../components/dialog/overlay.directive';
import { SelectInputComponent } from '../../../components/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/inputs/select-input/select-option';
import { ApexService, errorWithCode } from '../../../services/apex.service';
import { UserDataService } from '../../../services/data/user-data.service';

interface Answer {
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

  private readonly apex = inject(ApexService);
  private readonly users = inject(UserDataService);

  async ngOnInit(): Promise<void> {
    this.distribuidorList = await this.obtenerDistribuidores();
  }

  /** None when the org refuses; the user is told. */
  private async obtenerDistribuidores(): Promise<SelectOption[]> {
    const answer = await this.apex.get<Answer>(
      `getDistribuidorRecurrencia?userId=${this.users.userId}`,
      {
        texts: 2,
        loading: 'Cargando distribuidores ...',
        task: 'obtener los distribuidores',
        title: errorWithCode,
      },
    );
    return (answer?.distribuidor ?? []).map(({ id, nombre }) => ({ value: id, label: nombre }));
  }
}
