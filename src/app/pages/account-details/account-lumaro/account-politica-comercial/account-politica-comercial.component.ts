import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Política Comercial": what a point of sale is granted on each product, and what is being negotiated. */
@Component({
  selector: 'app-account-politica-comercial',
  template: '',
})
export class AccountPoliticaComercialComponent {
  readonly account = input.required<Account>();
}
