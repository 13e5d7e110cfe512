import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** "PICOS": the taps of a point of sale, on three pages. */
@Component({
  selector: 'app-account-surtido',
  template: '',
})
export class AccountSurtidoPage {
  readonly account = input.required<Account>();
}
