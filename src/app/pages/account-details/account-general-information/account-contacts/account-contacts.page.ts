import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** The contact persons of a point of sale. */
@Component({
  selector: 'page-account-contacts',
  template: '',
})
export class AccountContactsPage {
  readonly account = input.required<Account>();
}
