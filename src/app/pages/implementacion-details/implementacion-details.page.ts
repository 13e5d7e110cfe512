import { Component, inject } from '@angular/core';
import { IonContent, NavController } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** Shares the requested quota of a sheet out among its stickers and complements. */
@Component({
  selector: 'page-implementacion-details',
  template: `
    <app-page-header title="Complementos" (back)="goBack()" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class ImplementacionDetailsPage {
  private readonly navigation = inject(NavController);

  protected goBack(): void {
    this.navigation.back();
  }
}
