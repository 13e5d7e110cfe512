import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Condiciones Comerciales": what was agreed with a point of sale, and what competitors offer it. */
@Component({
  selector: 'page-account-trade-conditions',
  template: '',
})
export class AccountTradeConditionsPage {
  readonly account = input.required<Account>();
}
