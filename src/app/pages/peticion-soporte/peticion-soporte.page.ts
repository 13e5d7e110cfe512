import { Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton, IonContent, NavController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeaderComponent } from '../../components/page-header/page-header.component';
import { CaseDataService } from '../../services/data/case-data.service';
import { once } from '../../services/utils/once';
import { CaseCreateComponent } from './case-create/case-create.component';

/** A new request to the service desk. */
@Component({
  selector: 'page-peticion-soporte',
  template: `
    <app-page-header [title]="'torreControl.createCase.title' | translate" (back)="goBack()">
      <ion-button slot="end" fill="outline" color="light" (click)="caseCreate.selectAccount()">
        Seleccionar PdV
      </ion-button>
    </app-page-header>
    <ion-content [scrollY]="false">
      <main class="page">
        <case-create #caseCreate [group]="group" (save)="goBack(true)" />
      </main>
    </ion-content>
  `,
  imports: [CaseCreateComponent, IonButton, IonContent, PageHeaderComponent, TranslatePipe],
})
export class PeticionSoportePage {
  private readonly cases = inject(CaseDataService);
  private readonly life = inject(DestroyRef);
  private readonly navigation = inject(NavController);

  protected readonly group = inject(ActivatedRoute).snapshot.paramMap.get('group') ?? '';

  /**
   * After the form is done, the list of requests is read again, also where none was sent. Ends with the page: until
   * then another tap would lead back too far.
   */
  protected goBack(isDone = false): Promise<void> {
    return once(this, () => {
      if (isDone) this.cases.refreshCases.next(true);
      this.navigation.back();
      return new Promise<void>((resolve) => this.life.onDestroy(resolve));
    });
  }
}
