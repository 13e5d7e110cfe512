import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Propuesta de Valor": what of the brand can be seen at a point of sale. */
@Component({
  selector: 'page-visibilidad-picos',
  template: '',
})
export class VisibilidadPicosPage {
  readonly account = input.required<Account>();
}
