import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** "Planes Trade Mkt": what the trade-marketing service has planned for a point of sale, and what was asked of it. */
@Component({
  selector: 'page-planes',
  template: '',
})
export class PlanesPage {
  readonly account = input.required<Account>();
}
