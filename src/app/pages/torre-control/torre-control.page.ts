import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** The user's requests to the service desk. */
@Component({
  selector: 'page-torre-control',
  template: `
    <app-page-header title="Petición de Soporte" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class TorreControlPage {}
