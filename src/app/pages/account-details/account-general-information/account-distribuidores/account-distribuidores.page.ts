import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** The distributors that serve a point of sale, and which of them it prefers. */
@Component({
  selector: 'page-account-distribuidores',
  template: '',
})
export class AccountDistribuidoresPage {
  readonly account = input.required<Account>();
}
