import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Alerta } from '../../models/alert';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { LoadingService } from '../../services/loading.service';
import { SavingService } from '../../services/saving.service';
import { once } from '../../services/utils/once';
import { DialogComponent } from '../dialog/dialog.component';
import { OverlayDirective } from '../dialog/overlay.directive';
import { GenericInputComponent } from '../inputs/generic-input/generic-input.component';

/** What the application says of a new alert; the org adds the rest. */
const fieldsOfNew: (keyof Alerta)[] = [
  'RecordTypeId',
  'Velmo_fld_tipo__c',
  'Velmo_fld_pdv__c',
  'Velmo_fld_notificacion__c',
  'Velmo_fld_alertaActiva__c',
  'Velmo_fld_fechaInicio__c',
  'Velmo_fld_descripcionAlerta__c',
];

/** Tells whether the user went back; if not, the org has the alert. */
export interface AlertaConfig {
  alerta: Alerta;
  canceled: boolean;
}

/** Lets the user comment on a new alert, and creates it. */
@Component({
  selector: 'alerta-config-modal',
  template: `
    <app-dialog title="Nueva alerta" [width]="450" [isClosable]="false">
      <app-generic-input title="Comentario" [(data)]="alerta().Velmo_fld_descripcionAlerta__c" />
      <ion-button fill="outline" (click)="cerrar()">Atrás</ion-button>
      <ion-button (click)="guardar()">Guardar</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, GenericInputComponent, IonButton],
})
export class AlertaConfigModalComponent extends OverlayDirective<AlertaConfig> {
  readonly alerta = input.required<Alerta>();

  private readonly alertas = inject(AlertasDataService);
  private readonly loading = inject(LoadingService);
  private readonly saving = inject(SavingService);

  protected guardar(): Promise<void> {
    return once(this, async () => {
      const isCreated = await this.loading.during('Guardando…', () =>
        this.saving.create(this.alertas, this.alerta(), 'crear la alerta', fieldsOfNew),
      );
      if (isCreated) await this.close({ alerta: this.alerta(), canceled: false });
    });
  }

  protected cerrar(): void {
    void this.close({ alerta: this.alerta(), canceled: true });
  }
}
