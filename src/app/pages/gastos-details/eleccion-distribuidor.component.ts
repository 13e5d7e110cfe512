import { Component, inject, input, model } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DistribuidoresService, type DistributorChoice } from './distribuidores.service';

/**
 * Button that lets the user select the distributor for a tab of the settlement page, followed by the name of
 * the selected distributor.
 */
@Component({
  selector: 'app-eleccion-distribuidor',
  template: `
    <ion-button [fill]="isNextStep() ? 'solid' : 'outline'" (click)="filtrarDis()">
      Distribuidor
    </ion-button>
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
  /** Whether the tab is empty until the user selects a distributor. The button is then filled. */
  readonly isNextStep = input(false);

  protected readonly distribuidores = inject(DistribuidoresService);

  protected async filtrarDis(): Promise<void> {
    const choice = await this.distribuidores.selectDistributor(this.choice());
    if (choice) this.choice.set(choice);
  }
}
