import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** The barometer: its owner's answers give a point of sale its profile. */
@Component({
  selector: 'page-account-vision360-segmentador',
  template: '',
})
export class AccountVision360SegmentadorPage {
  readonly account = input.required<Account>();
}
