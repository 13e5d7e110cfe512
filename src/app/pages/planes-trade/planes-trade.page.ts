import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** "Planes Trade Mkt": plans, budgets and requests of a manager, and the promotional sheets with his quotas. */
@Component({
  selector: 'page-planes-trade',
  template: `
    <app-page-header title="Planes Trade Mkt" />
    <ion-content />
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class PlanesTradePage {}
