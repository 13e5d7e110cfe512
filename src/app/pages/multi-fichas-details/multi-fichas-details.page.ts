import { Component, inject } from '@angular/core';
import { IonContent, NavController } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** A request for the promotional sheets that were chosen for a point of sale. */
@Component({
  selector: 'page-multi-fichas-details',
  template: `
    <app-page-header title="Implementación" (back)="goBack()" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class MultiFichasDetailsPage {
  private readonly navigation = inject(NavController);

  protected goBack(): void {
    this.navigation.back();
  }
}
