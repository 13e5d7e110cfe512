import { Component, inject } from '@angular/core';
import { IonContent, NavController } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** The alerts that wait for an answer, of all points of sale or of one. */
@Component({
  selector: 'page-alertas2',
  template: `
    <app-page-header title="Notificaciones" (back)="goBack()" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class Alertas2Page {
  private readonly navigation = inject(NavController);

  protected goBack(): void {
    this.navigation.back();
  }
}
