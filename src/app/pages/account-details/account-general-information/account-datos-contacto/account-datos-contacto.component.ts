import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** How to reach a point of sale, and when it is open. */
@Component({
  selector: 'app-account-datos-contacto',
  template: '',
})
export class AccountDatosContactoComponent {
  readonly account = input.required<Account>();
}
