import { Component, input } from '@angular/core';
import { DialogComponent } from '../../../components/dialog/dialog.component';
import { OverlayDirective } from '../../../components/dialog/overlay.directive';
import type { FilterChoice } from '../filter-choices';

/** What the rows of the settlement are narrowed to; what is empty lets every row pass. */
export interface FiltrosLiquidacion {
  /** Customer code of a point of sale. */
  pdv: string;
  envase: string;
  /** "01" to "12". */
  meses: string[];
}

export const noFiltros: FiltrosLiquidacion = { pdv: '', envase: '', meses: [] };

/** Narrows a list of the settlement by what its caller offers: points of sale, and where given packs and months. */
@Component({
  selector: 'filtrar-gastos-details-modal',
  template: '<app-dialog title="Filtrar" (closed)="close()" />',
  imports: [DialogComponent],
})
export class FiltrarGastosDetailsModalComponent extends OverlayDirective<FiltrosLiquidacion> {
  /** Those in force. */
  readonly filtros = input(noFiltros);
  readonly pdvs = input<FilterChoice[]>([]);
  readonly envases = input<FilterChoice[]>();
  readonly hasMeses = input(false);
}
