import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** One trade condition, new or changed. */
@Component({
  selector: 'page-account-trade-conditions-details',
  template: '',
})
export class AccountTradeConditionsDetailsPage {
  readonly account = input.required<Account>();
}
