import { Component, computed, inject, input } from '@angular/core';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { AmountCellComponent } from '../../../../components/basics/tables/amount-cell.component';
import type { Account } from '../../../../models/account';
import { AccountDetailsService } from '../../account-details.service';
import { PylService } from '../pyl.service';
import { closingMonth, profitAndLoss, views } from './profit-and-loss';

/**
 * "P&L": profit and loss of a point of sale. With the fields above the page, the user selects the period and
 * the origins.
 */
@Component({
  selector: 'page-account-pyl',
  templateUrl: 'account-pyl.page.html',
  styleUrl: 'account-pyl.page.css',
  imports: [AmountCellComponent, RetryComponent],
})
export class AccountPylPage {
  readonly account = input.required<Account>();

  protected readonly details = inject(AccountDetailsService);
  protected readonly pyl = inject(PylService);

  private readonly ventas = computed(() => this.details.salidaPYL()?.listaElementPYL ?? []);
  private readonly table = computed(() => (this.details.tablePLY() === '1' ? 'month' : 'year'));

  protected readonly mesCierre = computed(() => closingMonth(this.ventas()));
  protected readonly view = computed(() => views[this.table()]);
  protected readonly lines = computed(() =>
    profitAndLoss(this.ventas(), this.details.disSelected(), this.table()),
  );
}
