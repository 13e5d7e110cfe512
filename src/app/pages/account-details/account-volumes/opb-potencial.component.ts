import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Account } from '../../../models/account';
import { ApexService } from '../../../services/org/apex.service';
import { ApexRefusal, withReason } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { AccountDetailsService } from '../account-details.service';

/** Potential medal of a point of sale, which the org calculates from its potential volumes. */
@Component({
  selector: 'app-opb-potencial',
  template: `
    <output class="figure">
      <b>{{ datoOpb() ?? 'Sin datos' }}</b>
      <small>OPB potencial</small>
    </output>
    <ion-button fill="outline" (click)="onClickOpbPotencial()">Calcular OPB Potencial</ion-button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 20px;
    }
  `,
  imports: [IonButton],
})
export class OpbPotencialComponent {
  readonly account = input.required<Account>();

  protected readonly datoOpb = inject(AccountDetailsService).datoOpb;
  private readonly apex = inject(ApexService);

  protected onClickOpbPotencial(): Promise<void> {
    return once(this.datoOpb, async () => {
      try {
        const { opbPdv } = await this.apex.request<{ opbPdv?: string }>(
          `opbPotencialPdv?idCuenta=${encodeURIComponent(this.account().Id)}`,
        );
        if (opbPdv) this.datoOpb.set(opbPdv);
      } catch (error) {
        // If the org rejects the calculation, it also sends a code. The user only gets a message if the code
        // is "KO".
        if (error instanceof ApexRefusal && error.code !== 'KO') console.error(error);
        else this.apex.showReason(error, withReason('Problemas durante el calculo del OPB', error));
      }
    });
  }
}
