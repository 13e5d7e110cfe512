import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../../components/basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../../../../components/basics/inputs/generic-input/generic-input.component';
import { ExpenseState } from '../../../../../models/expense';
import { ExpenseDrafts } from '../../../../../services/programme/expense-drafts';
import { GastoExcepcionalDataService } from '../../../../../services/programme/gasto-excepcional-data.service';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../../../services/screen/refused-fields.service';
import { once } from '../../../../../services/utils/once';
import { ExpenseChoicesComponent } from '../../expense-choices/expense-choices.component';

/**
 * "Añadir Liquidación" dialog for a new exceptional expense. Closes with true if the org has created the
 * expense. If the save fails, the dialog closes as well, but shows the same input when it is opened again.
 * Closing the dialog without saving discards the input.
 */
@Component({
  selector: 'add-gasto-modal',
  template: `
    <app-dialog title="Añadir Liquidación" [width]="450" (closed)="closeModal(false)">
      <div class="fields">
        <app-expense-choices
          [isNew]="true"
          [(distribuidor)]="gasto().idDistribuidor"
          [(tipoGasto)]="gasto().tipoGasto"
          [(concepto)]="gasto().concepto"
        />
        <app-generic-input title="Detalle" field="Lum_fld_detalle__c" [(data)]="gasto().detalle" />
        <app-generic-input
          title="Importe"
          field="Lum_fld_importe__c"
          type="number"
          [(data)]="gasto().importe"
        />
      </div>
      <ion-button (click)="closeModal(true)">Añadir Liquidación</ion-button>
    </app-dialog>
  `,
  imports: [DialogComponent, ExpenseChoicesComponent, GenericInputComponent, IonButton],
})
export class AddGastoModalComponent extends OverlayDirective<true> {
  readonly accountId = input.required<string>();
  /** Developer name of the account's record type, such as "KX_rt_pdv" for points of sale. */
  readonly tipoCuenta = input.required<string>();

  private readonly drafts = inject(ExpenseDrafts);
  private readonly gastos = inject(GastoExcepcionalDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  protected readonly gasto = computed(() => this.drafts.nuevoGasto(this.accountId()));

  protected closeModal(save: boolean): Promise<void> {
    return once(this, async () => {
      if (!save) {
        this.drafts.forget(this.accountId());
        return this.close();
      }
      const { concepto, detalle, idDistribuidor, importe, tipoGasto } = this.gasto();
      const amount = parseFloat(importe);
      const missingFields = this.refusedFields.markMissing(
        ['Lum_fld_distribuidor__c', 'Distribuidor', idDistribuidor],
        ['Lum_fld_tipoGasto__c', 'Tipo', tipoGasto],
        // The concept of an expense can only be selected after its type. While the type is missing, don't
        // report the concept as missing, too.
        ['Lum_fld_concepto__c', 'Concepto', !tipoGasto || concepto],
        ['Lum_fld_detalle__c', 'Detalle', detalle.trim()],
        ['Lum_fld_importe__c', 'Importe', Number.isNaN(amount) ? '' : amount],
      );
      if (missingFields) {
        await this.notifications.showAlertAceptar(
          'Campos obligatorios',
          `Debe seleccionar todos los campos. Por rellenar: ${missingFields}`,
        );
        return;
      }
      const isCreated = await this.gastos.crearGastoExcepcional(
        this.accountId(),
        this.tipoCuenta(),
        { ...this.gasto(), importe: `${amount}`, estado: ExpenseState.New },
      );
      await this.close(isCreated || undefined);
    });
  }
}
