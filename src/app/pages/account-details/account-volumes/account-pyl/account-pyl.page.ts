import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "P&L": what is left of the sales of a point of sale. */
@Component({
  selector: 'page-account-pyl',
  template: '',
})
export class AccountPylPage {
  readonly account = input.required<Account>();
}
