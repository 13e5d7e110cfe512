import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Calidad": the installed base and its orders. */
@Component({
  selector: 'page-calidad-picos',
  template: '',
})
export class CalidadPicosPage {
  readonly account = input.required<Account>();
}
