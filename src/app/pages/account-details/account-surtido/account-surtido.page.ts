import { Component, inject, input } from '@angular/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import type { Account } from '../../../models/account';
import { AccountDetailsService } from '../account-details.service';
import { AccountVision360SurtidoPage } from './account-vision360-surtido/account-vision360-surtido.page';
import { CalidadPicosPage } from './calidad-picos/calidad-picos.page';
import { VisibilidadPicosPage } from './visibilidad-picos/visibilidad-picos.page';

/**
 * "PICOS" tab of a point of sale: its assortment, its brand elements such as awnings, and links to other
 * systems.
 */
@Component({
  selector: 'app-account-surtido',
  template: `
    <app-account-tabs
      class="pills"
      [tabs]="tabsPicos"
      [tabSelected]="details.tabSelectedPicos()"
      (tabEmit)="details.tabSelectedPicos.set($event)"
    />
    <section>
      @switch (details.tabSelectedPicos()) {
        @case (1) {
          <page-visibilidad-picos [account]="account()" />
        }
        @case (2) {
          <page-calidad-picos [account]="account()" />
        }
        @default {
          <page-account-vision360-surtido [account]="account()" />
        }
      }
    </section>
  `,
  host: { class: 'inner-pages' },
  imports: [
    AccountTabsComponent,
    AccountVision360SurtidoPage,
    CalidadPicosPage,
    VisibilidadPicosPage,
  ],
})
export class AccountSurtidoPage {
  readonly account = input.required<Account>();

  protected readonly details = inject(AccountDetailsService);
  protected readonly tabsPicos = ['Surtido', 'Propuesta de Valor', 'Calidad'];
}
