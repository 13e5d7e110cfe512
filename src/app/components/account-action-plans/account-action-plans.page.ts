import { Component, input } from '@angular/core';
import type { Account } from '../../models/account';
import type { Event } from '../../models/event';

/** "Planes de Acción": what was agreed with a distributor. */
@Component({
  selector: 'page-account-action-plans',
  template: '',
})
export class AccountActionPlansPage {
  /** The distributor, or a visit to him. */
  readonly account = input<Account>();
  readonly eventSF = input<Event>();
}
