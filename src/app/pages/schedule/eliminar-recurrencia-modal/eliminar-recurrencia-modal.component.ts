import { Component, computed, inject, input, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { DateInputComponent } from '../../../components/basics/inputs/date-input/date-input.component';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { withReason } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import type { OutletEntry } from '../carousel-entry';

/** Dialog that cancels a recurring or virtual visit to a point of sale after the user has given a reason. */
@Component({
  selector: 'eliminar-recurrencia-modal',
  templateUrl: 'eliminar-recurrencia-modal.component.html',
  imports: [
    DateInputComponent,
    DialogComponent,
    IonButton,
    SelectInputComponent,
    WhenReadDirective,
  ],
})
export class EliminarRecurrenciaModalComponent extends OverlayDirective implements OnDestroy {
  readonly recurrencia = input.required<OutletEntry>();

  protected respuesta = '';
  protected tipoTemporalidad = '';
  protected fechaInicioCierre = '';
  protected fechaFinCierre = '';

  private readonly accounts = inject(AccountDataService);
  private readonly picklists = inject(PicklistsService);
  /** Name of the account's field that stores why the visit was cancelled. */
  protected readonly reasonField = computed(() =>
    this.recurrencia().esVirtual
      ? 'Velmo_fld_motivoCierreVisitaVir__c'
      : 'Velmo_fld_motivoCierreVisitaRec__c',
  );
  protected readonly respuestaSelect = computed(() =>
    this.picklists.of(this.accounts.apiName, this.reasonField())(),
  );
  protected readonly tipoTemporalidadSelect = this.picklists.of(
    this.accounts.apiName,
    'KX_fld_tipoTemporalidad__c',
  );
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  /**
   * Whether the visit is cancelled because the point of sale closes temporarily. The user then has to enter
   * the season and the dates of the closure. For virtual visits, this is never necessary.
   */
  protected get isTemporary(): boolean {
    return !this.recurrencia().esVirtual && this.respuesta === 'Cierre temporal';
  }

  /**
   * Runs when the dialog closes. Discards a cancellation that the org has rejected, so that it is no longer
   * listed as a pending change.
   */
  ngOnDestroy(): void {
    this.saving.discardRejected(this.accounts, this.recurrencia().cuenta, this.getChanges());
  }

  protected eliminar(): Promise<void> {
    return once(this, () => this.checkAndSave());
  }

  private async checkAndSave(): Promise<void> {
    const message = this.validationMessage();
    if (message) {
      await this.notifications.showAlertAceptar('Campos obligatorios', message);
      return;
    }
    const isDone = await this.loading.during('Eliminando visita', () =>
      this.saving.update(
        this.accounts,
        this.recurrencia().cuenta,
        this.getChanges(),
        (failure) =>
          this.notifications.showToast(withReason('Error al eliminar la visita', failure)),
        { withUnchangedFields: true },
      ),
    );
    if (!isDone) return;
    await this.close();
    await this.notifications.showAlertAceptar(
      'Eliminado',
      'La visita se ha eliminado correctamente',
    );
  }

  private validationMessage(): string {
    if (this.refusedFields.markMissing([this.reasonField(), 'Justificación', this.respuesta]))
      return 'Debe seleccionar una justificación para eliminar la visita';
    const isClosureMissing =
      this.isTemporary &&
      this.refusedFields.markMissing(
        ['KX_fld_tipoTemporalidad__c', 'Temporada', this.tipoTemporalidad],
        ['KX_fld_fechaIniCie__c', 'Inicio', this.fechaInicioCierre],
        ['KX_fld_fechaFinCie__c', 'Fin', this.fechaFinCierre],
      );
    return isClosureMissing ? 'Debe seleccionar temporalidad y fechas de inicio y fin' : '';
  }

  private getChanges(): Partial<Account> {
    if (this.recurrencia().esVirtual)
      return {
        Velmo_fld_motivoCierreVisitaVir__c: this.respuesta,
        Velmo_fld_habilitadoParaTelematicas__c: false,
      };
    return {
      Velmo_fld_motivoCierreVisitaRec__c: this.respuesta,
      ...(this.isTemporary && {
        KX_fld_fechaIniCie__c: this.fechaInicioCierre,
        KX_fld_fechaFinCie__c: this.fechaFinCierre,
        KX_fld_tipoTemporalidad__c: this.tipoTemporalidad,
        KX_fld_temporalidad__c: true,
      }),
      ...(this.respuesta === 'Cierre definitivo' && { KX_fld_bloqueado__c: true }),
    };
  }
}
