import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** How the amount of an expense is shared out over products. */
@Component({
  selector: 'page-account-gastos-detalle',
  template: '',
})
export class AccountGastosDetallePage {
  readonly account = input.required<Account>();
}
