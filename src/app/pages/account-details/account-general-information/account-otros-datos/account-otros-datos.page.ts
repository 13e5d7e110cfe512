import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** The segmentation of a point of sale. */
@Component({
  selector: 'page-account-otros-datos',
  template: '',
})
export class AccountOtrosDatosPage {
  readonly account = input.required<Account>();
}
