import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';

/** Stands where the menu already leads and the screen is still to come. */
@Component({
  selector: 'app-coming',
  template: `
    <app-page-header [title]="title" />
    <ion-content><p class="empty">Esta pantalla todavía no está disponible.</p></ion-content>
  `,
  imports: [IonContent, PageHeaderComponent],
})
export class ComingPage {
  readonly title: string = inject(ActivatedRoute).snapshot.data['title'];
}
