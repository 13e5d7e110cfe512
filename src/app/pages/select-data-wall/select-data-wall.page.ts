import { Component, inject } from '@angular/core';
import { IonContent, NavController } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** A new message for the wall of an account. */
@Component({
  selector: 'page-select-data-wall',
  template: `
    <app-page-header title="Añadir mensaje" (back)="goBack()" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class SelectDataWallPage {
  private readonly navigation = inject(NavController);

  protected goBack(): void {
    this.navigation.back();
  }
}
