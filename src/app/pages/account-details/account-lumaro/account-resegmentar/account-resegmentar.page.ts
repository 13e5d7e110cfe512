import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Resegmentar": the volume that a point of sale is expected to take of each product. */
@Component({
  selector: 'page-account-resegmentar',
  template: '',
})
export class AccountResegmentarPage {
  readonly account = input.required<Account>();
}
