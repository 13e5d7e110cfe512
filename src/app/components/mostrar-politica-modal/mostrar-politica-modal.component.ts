import { Component, input } from '@angular/core';
import type { MatrizDescuento } from '../../models/discount';
import type { PoliticaComercialSF } from '../../models/policy';
import { OverlayDirective } from '../dialog/overlay.directive';

/** Who has approved what a point of sale is granted on a product, and what else is known of it. */
@Component({
  selector: 'mostrar-politica-modal',
  template: '',
})
export class MostrarPoliticaModalComponent extends OverlayDirective<undefined> {
  readonly politica = input.required<PoliticaComercialSF>();
  readonly matriz = input<MatrizDescuento[]>([]);
}
