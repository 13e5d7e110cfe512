import { Component, input } from '@angular/core';
import type { SelectOption } from '../inputs/select-input/select-option';
import { OverlayDirective } from '../dialog/overlay.directive';

/** Picks the distributor that is to hold for every row, and closes with its id. */
@Component({
  selector: 'seleccionar-distribuidor-modal',
  template: '',
})
export class SeleccionarDistribuidorModalComponent extends OverlayDirective<string> {
  readonly distribuidorSelect = input<SelectOption[]>([]);
}
