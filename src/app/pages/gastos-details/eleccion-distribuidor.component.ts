import { Component, inject, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DistribuidoresService, type DistributorChoice } from './distribuidores.service';

/**
 * Button that lets the user select the distributor for a tab of the settlement page, followed by the name of
 * the selected distributor.
 */
@Component({
  selector: 'app-eleccion-distribuidor',
  template: `
    <ion-button fill="outline" (click)="filtrarDis()">Distribuidor</ion-button>
    @if (choice(); as choice) {
      <span>{{ distribuidores.nameOf(choice) }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 12px;
    }
  `,
  imports: [IonButton],
})
export class EleccionDistribuidorComponent {
  readonly choice = model<DistributorChoice>();

  protected readonly distribuidores = inject(DistribuidoresService);

  protected async filtrarDis(): Promise<void> {
    const choice = await this.distribuidores.selectDistributor(this.choice());
    if (choice) this.choice.set(choice);
  }
}
