import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** What can be done for a point of sale, below its figures. */
@Component({
  selector: 'vision-360-actions',
  template: '',
})
export class Vision360ActionsComponent {
  readonly account = input.required<Account>();
}
