import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** What a point of sale buys and could buy, and under which conditions. */
@Component({
  selector: 'app-account-volumes',
  template: '',
})
export class AccountVolumesComponent {
  readonly account = input.required<Account>();
}
