import { Component, computed, inject, input, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import {
  optionsOf,
  type SelectOption,
} from '../../../components/basics/inputs/select-input/select-option';
import { TextareaInputNoTitleComponent } from '../../../components/basics/inputs/textarea-input.component';
import { developerNames } from '../../../constants/codes';
import { RecurrenciaVisitaDistService } from '../../../services/data/recurrencia-visita-dist.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { once } from '../../../services/utils/once';
import type { DistributorEntry } from '../carousel-entry';

interface Form {
  title: string;
  /** Reasons for the cancellation that the user can select. If there are none, the user types a reason. */
  reasons: SelectOption[];
}

const visitTypes = developerNames.event;
const notResponsible = 'No gestiono el cierre distribuido';
const otherReason = 'Otros';

/** Title of the dialog that cancels a visit, and reasons that the user can select there, by type of visit. */
const forms: Record<string, Form | undefined> = {
  [visitTypes.Velmo_rt_reunionCierreConDistribuidor]: {
    title: 'Eliminar Visita Cierre',
    reasons: optionsOf(notResponsible, 'Distribuidor Lumaro', otherReason),
  },
  [visitTypes.Velmo_rt_reunionComercialDistribuidor]: {
    title: 'Eliminar Visita Movilizacion',
    reasons: optionsOf(notResponsible, otherReason),
  },
  [visitTypes.Velmo_rt_salidaAcompanamientoDistribuidor]: {
    title: 'Eliminar Visita Acompañamiento',
    reasons: [],
  },
};

/** Dialog that cancels a recurring visit to a distributor after the user has given a reason. */
@Component({
  selector: 'app-eliminar-recurrencia-distri-modal',
  templateUrl: 'eliminar-recurrencia-distri-modal.component.html',
  imports: [DialogComponent, IonButton, SelectInputComponent, TextareaInputNoTitleComponent],
})
export class EliminarRecurrenciaDistriModalComponent extends OverlayDirective implements OnDestroy {
  readonly recurrenciaDistribuidor = input.required<DistributorEntry>();

  protected readonly form = computed(
    () => forms[this.recurrenciaDistribuidor().distribuidor.Velmo_fld_tipodeVisita__c],
  );
  protected respuesta = '';
  protected otrosTexto = '';

  private readonly visits = inject(RecurrenciaVisitaDistService);
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  /** Whether the user types the reason for the cancellation instead of selecting it. */
  protected get isReasonTyped(): boolean {
    return this.respuesta === otherReason || this.form()?.reasons.length === 0;
  }

  /**
   * Runs when the dialog closes. Discards a cancellation that the org has rejected, so that it is no longer
   * listed as a pending change.
   */
  ngOnDestroy(): void {
    this.saving.discardRejected(this.visits, this.recurrenciaDistribuidor().distribuidor);
  }

  protected async eliminar(): Promise<void> {
    const reason = this.isReasonTyped ? otherReason : this.respuesta;
    if (
      this.refusedFields.markMissing(['Velmo_fld_comentarioAnulacion__c', 'Justificación', reason])
    )
      return void this.notifications.showAlertAceptar(
        'Campos obligatorios',
        'Debe seleccionar una justificación para eliminar la visita',
      );
    const changes = {
      Velmo_fld_recurrencia__c: false,
      Velmo_fld_comentarioAnulacion__c: this.isReasonTyped ? this.otrosTexto : this.respuesta,
    };
    const { distribuidor } = this.recurrenciaDistribuidor();
    await once(this, async () => {
      const isDone = await this.loading.during('Eliminando visita', () =>
        this.saving.update(this.visits, distribuidor, changes, 'eliminar la visita', {
          withUnchangedFields: true,
        }),
      );
      if (isDone) await this.close();
    });
  }
}
