import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** Leads through questions to the channel of a point of sale. */
@Component({
  selector: 'page-account-segmentador-canal',
  template: '',
})
export class AccountSegmentadorCanalPage {
  readonly account = input.required<Account>();
}
