import { Component, inject } from '@angular/core';
import { IonContent, NavController } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** A new request to the service desk. */
@Component({
  selector: 'page-peticion-soporte',
  template: `
    <app-page-header title="Nueva Petición de Soporte" (back)="goBack()" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class PeticionSoportePage {
  private readonly navigation = inject(NavController);

  protected goBack(): void {
    this.navigation.back();
  }
}
