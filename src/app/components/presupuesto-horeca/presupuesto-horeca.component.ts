import { Component, input } from '@angular/core';
import type { TipoAccion } from '../../services/trade/trade-answers';

/** The budgets of the trade-marketing service: of a point of sale, or brand by brand with a way to new requests. */
@Component({
  selector: 'app-presupuesto-horeca',
  template: '',
})
export class PresupuestoHorecaComponent {
  readonly tiposPresupuestos = input<TipoAccion[]>([]);
  readonly presupuestosPorPdv = input(false);
}
