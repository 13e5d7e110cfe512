import { Component, computed, inject, input, resource } from '@angular/core';
import { AmountCellComponent } from '../../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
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
  host: { class: 'full-height' },
  imports: [AmountCellComponent, EmptyRowComponent],
})
export class AccountPylPage {
  readonly account = input.required<Account>();

  protected readonly details = inject(AccountDetailsService);
  private readonly pyl = inject(PylService);

  protected readonly datosPyL = resource({
    params: () => this.account().KX_fld_id__c,
    loader: ({ params, abortSignal }) => this.pyl.obtenerDatosPyL(params, abortSignal),
  });
  private readonly ventas = computed(() => this.details.salidaPYL()?.listaElementPYL ?? []);
  private readonly table = computed(() => (this.details.tablePLY() === '1' ? 'month' : 'year'));

  protected readonly mesCierre = computed(() =>
    this.details.salidaPYL() || !this.datosPyL.isLoading() ? closingMonth(this.ventas()) : '–',
  );
  protected readonly view = computed(() => views[this.table()]);
  protected readonly lines = computed(() =>
    profitAndLoss(this.ventas(), this.details.disSelected(), this.table()),
  );
}
