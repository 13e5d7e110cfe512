import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** "Visión global": how much a point of sale buys and how well it does, and what can be done from there. */
@Component({
  selector: 'vision-360',
  template: '',
})
export class Vision360Component {
  readonly account = input.required<Account>();
}
