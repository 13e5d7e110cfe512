import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** The messages to the signed-in user. */
@Component({
  selector: 'page-alertas',
  template: `
    <app-page-header title="Mensajes" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class AlertasPage {}
