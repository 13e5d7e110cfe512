import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Informe de Ventas": what was billed to a point of sale, which can be taken over as its potential. */
@Component({
  selector: 'page-account-volumes-potencial-informe',
  template: '',
})
export class AccountVolumesPotencialInformePage {
  readonly account = input.required<Account>();
}
