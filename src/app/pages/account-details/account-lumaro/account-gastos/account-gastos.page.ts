import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Gastos Extraordinarios": what the programme pays for an account beyond its discounts. */
@Component({
  selector: 'page-account-gastos',
  template: '',
})
export class AccountGastosPage {
  readonly account = input.required<Account>();
}
