import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** Who the account is and how it stands, with what can be done about it from every tab. */
@Component({
  selector: 'app-account-header',
  template: '',
})
export class AccountHeaderComponent {
  readonly account = input.required<Account>();
}
