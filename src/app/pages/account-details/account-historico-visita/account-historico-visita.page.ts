import { Component, input } from '@angular/core';
import type { Account } from '../../../models/account';

/** "Visitas": what the user has planned and done at an account. */
@Component({
  selector: 'page-account-historico-visita',
  template: '',
})
export class AccountHistoricoVisitaPage {
  readonly account = input.required<Account>();
}
