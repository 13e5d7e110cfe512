import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** Under which codes the distributors know a point of sale. */
@Component({
  selector: 'page-account-origenes',
  template: '',
})
export class AccountOrigenesPage {
  readonly account = input.required<Account>();
}
