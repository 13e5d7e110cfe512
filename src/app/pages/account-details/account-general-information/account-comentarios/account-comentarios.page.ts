import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** What the users have written about a point of sale. */
@Component({
  selector: 'page-account-comentarios',
  template: '',
})
export class AccountComentariosPage {
  readonly account = input.required<Account>();
}
