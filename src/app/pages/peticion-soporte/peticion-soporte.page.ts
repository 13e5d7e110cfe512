import { Component, inject, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton, IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import type { StoreName } from '../../constants/store-names';
import { CaseDataService } from '../../services/data/case-data.service';
import { ScreensService } from '../../services/screen/screens.service';
import { once } from '../../services/utils/once';
import { CaseCreateComponent } from './case-create/case-create.component';

/** Page for a new support request. */
@Component({
  selector: 'page-peticion-soporte',
  template: `
    <app-page-header [title]="'torreControl.createCase.title' | translate" (back)="goBack()">
      @if (caseCreate(); as form) {
        <ion-button slot="end" fill="outline" color="light" (click)="form.selectAccount()">
          Seleccionar PdV
        </ion-button>
      }
    </app-page-header>
    <ion-content [scrollY]="false">
      <main class="page">
        <case-create *whenRead="neededStores" [group]="group" (save)="goBack(true)" />
      </main>
    </ion-content>
  `,
  imports: [
    CaseCreateComponent,
    IonButton,
    IonContent,
    PageHeaderComponent,
    TranslatePipe,
    WhenReadDirective,
  ],
})
export class PeticionSoportePage {
  private readonly cases = inject(CaseDataService);
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;

  protected readonly group = inject(ActivatedRoute).snapshot.paramMap.get('group') ?? '';

  protected readonly caseCreate = viewChild(CaseCreateComponent);
  /** In-memory stores that contain the options and the mandatory fields of the form. */
  protected readonly neededStores: StoreName[] = [
    'camposObligatoriosCase',
    'ocultarPicklistValue',
    'picklists',
  ];

  /**
   * Leaves the page. If the form has closed itself, because the support request was sent or cancelled, also
   * refreshes the list of support requests.
   */
  protected goBack(isFormClosed = false): Promise<void> {
    return once(this, async () => {
      if (isFormClosed) this.cases.refreshCases.next(true);
      await this.screens.goBackFrom(this.url);
    });
  }
}
