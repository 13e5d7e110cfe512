import { Component } from '@angular/core';

/** One activity of an account, as its history shows it. */
@Component({
  selector: 'page-account-historico-detalle',
  template: '',
})
export class AccountHistoricoDetallePage {}
