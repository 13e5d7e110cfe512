import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Alertas2Component } from '../../components/alerts/alertas2/alertas2.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { ScreensService } from '../../services/screen/screens.service';

/**
 * Page with the unanswered alerts of one point of sale or, if the URL contains no account ID, of all points
 * of sale.
 */
@Component({
  selector: 'page-alertas2',
  template: `
    <app-page-header
      [title]="'notificaciones.title' | translate"
      [count]="alertasCampanaSinRespuesta()"
      (back)="goBack()"
    />
    <ion-content [scrollY]="false">
      <main class="page">
        <app-alertas2
          *whenRead="['avisos', 'accounts']"
          [pdv]="pdv"
          (total)="alertasCampanaSinRespuesta.set($event)"
        />
      </main>
    </ion-content>
  `,
  imports: [Alertas2Component, IonContent, PageHeaderComponent, TranslatePipe, WhenReadDirective],
})
export class Alertas2Page {
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;

  protected readonly pdv = inject(ActivatedRoute).snapshot.paramMap.get('accountId') ?? '';
  protected readonly alertasCampanaSinRespuesta = signal<number | undefined>(undefined);

  protected goBack(): Promise<void> {
    return this.screens.goBackFrom(this.url);
  }
}
