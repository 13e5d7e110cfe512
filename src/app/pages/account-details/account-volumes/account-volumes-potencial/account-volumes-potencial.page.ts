import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/** "Potencial": how much a point of sale could take in a year, of the brewer and of others. */
@Component({
  selector: 'page-account-volumes-potencial',
  template: '',
})
export class AccountVolumesPotencialPage {
  readonly account = input.required<Account>();
}
