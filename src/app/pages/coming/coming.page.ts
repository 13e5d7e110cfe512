import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

/** Stands where the menu already leads and the screen is still to come. */
@Component({
  selector: 'app-coming',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar>
        <ion-title>{{ title }}</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content><p class="empty">Esta pantalla todavía no está disponible.</p></ion-content>
  `,
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
})
export class ComingPage {
  readonly title: string = inject(ActivatedRoute).snapshot.data['title'];
}
