import { Component } from '@angular/core';

/** The highest discounts of the Lumaro programme on what some distributors sell. */
@Component({
  selector: 'page-account-politica-comercial-simulador',
  template: '',
})
export class AccountLumaroSimuladorPage {}
