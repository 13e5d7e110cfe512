import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Surtido": which brands a point of sale should have, and has. */
@Component({
  selector: 'page-account-vision360-surtido',
  template: '',
})
export class AccountVision360SurtidoPage {
  readonly account = input.required<Account>();
}
