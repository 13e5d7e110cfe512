import { Component, input } from '@angular/core';
import { DialogComponent } from '../../../../components/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/dialog/overlay.directive';
import type { SelectOption } from '../../../../components/inputs/select-input/select-option';

/** Codes to narrow a list by; one that is empty or missing lets every row pass. */
export type FiltrosGasto = Partial<
  Record<'estado' | 'concepto' | 'tipoGasto' | 'distribuidor' | 'tipoEnvase', string>
>;

/** Narrows the expenses of an account (0), or the products of one of them (1). Cleared, it closes with no filter. */
@Component({
  selector: 'filtrar-gasto-modal',
  template: '<app-dialog (closed)="close()" />',
  imports: [DialogComponent],
})
export class FiltrarGastoModalComponent extends OverlayDirective<FiltrosGasto> {
  readonly type = input<0 | 1>(0);
  /** Those in force. */
  readonly filtros = input<FiltrosGasto>({});
  /** The packs to choose from. */
  readonly tipoEnvaseSelect = input<SelectOption[]>([]);
}
