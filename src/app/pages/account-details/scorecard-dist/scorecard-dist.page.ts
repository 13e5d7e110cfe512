import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** "Reporting": three reports on the distributors. */
@Component({
  selector: 'app-scorecard-dist',
  template: '',
})
export class ScorecardDistPage {
  readonly account = input.required<Account>();
}
