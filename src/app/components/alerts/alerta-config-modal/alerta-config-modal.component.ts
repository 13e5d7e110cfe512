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
import { mandatoryFieldsHeading } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { requiredFieldsOf, needsCommentAfter, needsCommentAtFirst } from './answer-rules';

/** Fields that Velmo sends when it creates an alert. The org fills in the other fields. */
const newAlertFields: (keyof Alerta)[] = [
  'RecordTypeId',
  'Velmo_fld_tipo__c',
  'Velmo_fld_pdv__c',
  'Velmo_fld_notificacion__c',
  'Velmo_fld_alertaActiva__c',
  'Velmo_fld_fechaInicio__c',
  'Velmo_fld_descripcionAlerta__c',
];

/**
 * Result of the dialog for answering or creating an alert. `canceled` is true if the user has closed the
 * dialog without saving. Otherwise, the org has saved the alert.
 */
interface AlertaConfig {
  alerta: Alerta;
  canceled: boolean;
}

/**
 * Dialog in which the user answers an existing alert, or creates a new alert and describes it in a comment.
 */
@Component({
  selector: 'alerta-config-modal',
  templateUrl: 'alerta-config-modal.component.html',
  imports: [DialogComponent, GenericInputComponent, IonButton, SelectInputComponent],
})
export class AlertaConfigModalComponent extends OverlayDirective<AlertaConfig> {
  readonly alerta = input.required<Alerta>();
  /** Answers to the alert from which the user can choose. */
  readonly values = input<PicklistEntry[]>([]);
  /** Survey results that the user can choose from, if the alert is about a survey. */
  readonly valor = input<PicklistEntry[]>([]);
  /** Whether the dialog creates a new alert instead of answering an existing one. */
  readonly create = input(false);
  /**
   * Callback that sends the answer to the org. It gets a copy of the alert that contains the answer. If it
   * returns false, the dialog stays open.
   */
  readonly save = input<(answeredAlert: Alerta) => Promise<boolean>>(() => Promise.resolve(true));

  private readonly alertas = inject(AlertasDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);

  protected readonly isSurvey = isSurvey;
  protected readonly outlet = computed(() => this.alertas.outletOf(this.alerta()));
  protected readonly draft = computed(() => copyOf(this.alerta()));
  protected readonly comentarioObligatorio = linkedSignal(() => needsCommentAtFirst(this.alerta()));

  protected get title(): string {
    if (this.create()) return 'Nueva alerta';
    return this.alerta().Velmo_fld_nombreGestionarAlerta__c
      ? 'Gestionar Alerta'
      : 'No procede visita';
  }

  protected onChangePicklist(value: string): string {
    this.comentarioObligatorio.set(needsCommentAfter(value, this.alerta()));
    if (!this.comentarioObligatorio())
      this.refusedFields.removeMarks(['Velmo_fld_comentariosRespuesta__c']);
    return value;
  }

  protected guardar(): Promise<void> {
    return once(this, async () => {
      const requiredFields = this.create()
        ? []
        : requiredFieldsOf(this.draft(), this.comentarioObligatorio());
      const missing = this.refusedFields.markMissing(...requiredFields);
      if (missing) return this.notifications.showToast(`${mandatoryFieldsHeading} ${missing}`);
      const isSaved = await this.loading.during('Guardando…', () =>
        this.create()
          ? this.saving.create(this.alertas, this.alerta(), 'crear la alerta', newAlertFields)
          : this.save()(this.draft()),
      );
      if (isSaved) await this.close({ alerta: this.alerta(), canceled: false });
    });
  }

  protected cerrar(): void {
    void this.close({ alerta: this.alerta(), canceled: true });
  }
}
