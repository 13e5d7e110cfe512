import { Component, input } from '@angular/core';
import type { MatrizDescuento } from '../../models/discount';
import type { PoliticaComercialSF } from '../../models/policy';
import { OverlayDirective } from '../dialog/overlay.directive';

/** Negotiates what a point of sale is granted on a product. Closes with the line, in which it writes, once the offer may be made. */
@Component({
  selector: 'editar-politica-modal',
  template: '',
})
export class EditarPoliticaModalComponent extends OverlayDirective<PoliticaComercialSF> {
  /** A copy, or whoever opens it sees every change at once. */
  readonly politica = input.required<PoliticaComercialSF>();
  /** Medal of the point of sale. */
  readonly opb = input('');
  readonly matriz = input<MatrizDescuento[]>([]);
  /** Among them is what the offer is compared with. */
  readonly politicaPrincipal = input<PoliticaComercialSF[]>([]);
  readonly accountId = input.required<string>();
}
