import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** All that is known of a distributor. */
@Component({
  selector: 'app-general-data',
  template: '',
})
export class GeneralDataPage {
  readonly account = input.required<Account>();
}
