import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../../components/basics/inputs/select-input/select-option';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { ExpenseChoicesComponent } from '../expense-choices/expense-choices.component';

/** Codes to narrow a list by; one that is empty or missing lets every row pass. */
export type FiltrosGasto = Partial<
  Record<'estado' | 'concepto' | 'tipoGasto' | 'distribuidor' | 'tipoEnvase', string>
>;

/** Narrows the expenses of an account (0), or the products of one of them (1). Cleared, it closes with no filter. */
@Component({
  selector: 'filtrar-gasto-modal',
  templateUrl: 'filtrar-gasto-modal.component.html',
  imports: [DialogComponent, ExpenseChoicesComponent, IonButton, SelectInputComponent],
})
export class FiltrarGastoModalComponent extends OverlayDirective<FiltrosGasto> {
  readonly type = input<0 | 1>(0);
  /** Those in force. The type of an expense is chosen anew each time. */
  readonly filtros = input<FiltrosGasto>({});
  /** The packs to choose from. */
  readonly tipoEnvaseSelect = input<SelectOption[]>([]);

  protected readonly estadoSelect = inject(PicklistsService).of(
    'Lum_obj_gastosExcepcionales__c',
    'Lum_fld_estado__c',
  );
  protected readonly edited = linkedSignal(() => ({
    ...{ estado: '', concepto: '', distribuidor: '', tipoEnvase: '' },
    ...this.filtros(),
    tipoGasto: '',
  }));
}
