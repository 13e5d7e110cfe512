import { Component, input } from '@angular/core';
import type { Account } from '../../../../models/account';

/**
 * State of a distributor. Its volumes and the date of its last data transmission are always empty, because
 * Velmo has no data for them.
 */
@Component({
  selector: 'app-distributor-state',
  template: `
    <div>
      <small>Volumen Total AA</small>
      <span>Sell Out: -- HL</span>
      <span>Sell In: -- HL</span>
    </div>
    <div>
      <small>Última transmisión</small>
      <b>–</b>
    </div>
    <div>
      <small>Estado Distribuidor</small>
      <b>{{ account().PKV_fld_deliveryCompStatus__c || '–' }}</b>
    </div>
  `,
  styleUrl: 'distributor-state.component.css',
})
export class DistributorStateComponent {
  readonly account = input.required<Account>();
}
