import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../../components/basics/inputs/select-input/select-option';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { ExpenseChoicesComponent } from '../expense-choices/expense-choices.component';

/** Codes by which expenses or their products are filtered. An empty or missing code matches everything. */
export type FiltrosGasto = Partial<
  Record<'estado' | 'concepto' | 'tipoGasto' | 'distribuidor' | 'tipoEnvase', string>
>;

/**
 * Dialog to filter exceptional expenses, or the products of an expense. Closes with {} if the user clears the
 * filters.
 */
@Component({
  selector: 'filtrar-gasto-modal',
  templateUrl: 'filtrar-gasto-modal.component.html',
  imports: [DialogComponent, ExpenseChoicesComponent, IonButton, SelectInputComponent],
})
export class FiltrarGastoModalComponent extends OverlayDirective<FiltrosGasto> {
  /** List that the dialog filters: 0 for the expenses of an account, 1 for the products of an expense. */
  readonly type = input<0 | 1>(0);
  /**
   * Filters that are selected when the dialog opens, except the expense type, which is always empty at first.
   */
  readonly filtros = input<FiltrosGasto>({});
  /** Pack formats to choose from. */
  readonly tipoEnvaseSelect = input<SelectOption[]>([]);

  protected readonly estadoSelect = inject(PicklistsService).of(
    'Lum_obj_gastosExcepcionales__c',
    'Lum_fld_estado__c',
  );
  protected readonly editedFilters = linkedSignal(() => ({
    ...{ estado: '', concepto: '', distribuidor: '', tipoEnvase: '' },
    ...this.filtros(),
    tipoGasto: '',
  }));
}
