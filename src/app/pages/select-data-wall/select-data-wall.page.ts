import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton, IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { GenericInputComponent } from '../../components/basics/inputs/generic-input/generic-input.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { ScreensService } from '../../services/screen/screens.service';

/**
 * Page on which users will write messages on the wall of an account. All fields are disabled, because Velmo
 * can't send messages to the org yet.
 */
@Component({
  selector: 'page-select-data-wall',
  template: `
    <app-page-header [title]="'addWall.selectData.title' | translate" (back)="goBack()" />
    <ion-content [scrollY]="false">
      <main class="page">
        <section class="card fields">
          <app-generic-input title="Asunto" data="" [disabled]="true" />
          <app-generic-input title="Descripción" data="" [disabled]="true" />
        </section>
        <footer class="page-foot">
          <span>Todavía no se pueden enviar mensajes al muro.</span>
          <ion-button [disabled]="true">{{ 'addWall.selectData.button' | translate }}</ion-button>
        </footer>
      </main>
    </ion-content>
  `,
  styles: `
    .page {
      justify-content: space-between;
    }
  `,
  imports: [GenericInputComponent, IonButton, IonContent, PageHeaderComponent, TranslatePipe],
})
export class SelectDataWallPage {
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;

  protected goBack(): Promise<void> {
    return this.screens.goBackFrom(this.url);
  }
}
