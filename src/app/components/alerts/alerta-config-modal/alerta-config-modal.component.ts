import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { isSurvey, type Alerta } from '../../../models/alert';
import type { PicklistEntry } from '../../../models/picklist';
import { copyOf } from '../../../models/record';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { mandatoryFields } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { neededFields, needsCommentAfter, needsCommentAtFirst } from './answer-rules';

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

/** Tells whether the user went back; if not, the org has the alert, or its answer. */
interface AlertaConfig {
  alerta: Alerta;
  canceled: boolean;
}

/** The form in which the user answers an alert, or comments on a new one, which it creates. */
@Component({
  selector: 'alerta-config-modal',
  templateUrl: 'alerta-config-modal.component.html',
  imports: [DialogComponent, GenericInputComponent, IonButton, SelectInputComponent],
})
export class AlertaConfigModalComponent extends OverlayDirective<AlertaConfig> {
  readonly alerta = input.required<Alerta>();
  /** The answers on offer. */
  readonly values = input<PicklistEntry[]>([]);
  /** What can come of a survey. */
  readonly valor = input<PicklistEntry[]>([]);
  /** The alert is new. */
  readonly create = input(false);
  /** Gets a copy of the alert with its answer, and tells whether the org has taken that. If not, the form stays. */
  readonly save = input<(answered: Alerta) => Promise<boolean>>(() => Promise.resolve(true));

  private readonly alertas = inject(AlertasDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);

  protected readonly isSurvey = isSurvey;
  protected readonly typed = computed(() => copyOf(this.alerta()));
  private readonly comentarioObligatorio = linkedSignal(() => needsCommentAtFirst(this.alerta()));

  protected get title(): string {
    if (this.create()) return 'Nueva alerta';
    return this.alerta().Velmo_fld_nombreGestionarAlerta__c
      ? 'Gestionar Alerta'
      : 'No procede visita';
  }

  protected onChangePicklist(value: string): string {
    this.comentarioObligatorio.set(needsCommentAfter(value, this.alerta()));
    if (!this.comentarioObligatorio())
      this.refusedFields.forget(['Velmo_fld_comentariosRespuesta__c']);
    return value;
  }

  protected guardar(): Promise<void> {
    return once(this, async () => {
      const needed = this.create() ? [] : neededFields(this.typed(), this.comentarioObligatorio());
      const missing = this.refusedFields.markMissing(...needed);
      if (missing) return this.notifications.showToast(`${mandatoryFields} ${missing}`);
      const isSaved = await this.loading.during('Guardando…', () =>
        this.create()
          ? this.saving.create(this.alertas, this.alerta(), 'crear la alerta', fieldsOfNew)
          : this.save()(this.typed()),
      );
      if (isSaved) await this.close({ alerta: this.alerta(), canceled: false });
    });
  }

  protected cerrar(): void {
    void this.close({ alerta: this.alerta(), canceled: true });
  }
}
