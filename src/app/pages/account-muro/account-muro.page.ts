import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { WallCardComponent } from '../../components/accounts/wall-card/wall-card.component';
import { WallTextsService } from '../../components/accounts/wall-card/wall-texts.service';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { lookup } from '../../services/data/lookup';
import { WallDataService } from '../../services/data/wall-data.service';
import { ScreensService } from '../../services/screen/screens.service';
import { sortRows } from '../../services/utils/sort-rows';

/** Page with the messages on the wall of an account. Users can read them, but not write new ones. */
@Component({
  selector: 'page-account-muro',
  template: `
    <app-page-header [title]="'accountVision360.wall.tableHeader' | translate" (back)="goBack()" />
    <ion-content>
      <main>
        <section class="card" *whenRead="['wall']">
          @for (message of messages(); track message.id) {
            <wall-card
              [date]="message.date"
              [sender]="message.sender"
              [receivers]="message.receivers"
              [issue]="message.issue"
              [description]="message.description"
            />
          } @empty {
            <p class="empty">La cuenta no tiene mensajes.</p>
          }
        </section>
      </main>
    </ion-content>
  `,
  styles: `
    main {
      padding: 20px;
    }

    section {
      overflow: hidden;
    }
  `,
  imports: [IonContent, PageHeaderComponent, TranslatePipe, WallCardComponent, WhenReadDirective],
})
export class AccountMuroPage {
  private readonly screens = inject(ScreensService);
  private readonly url = inject(Router).url;
  private readonly wallTexts = inject(WallTextsService);
  private readonly walls = inject(WallDataService);

  private readonly accountId = inject(ActivatedRoute).snapshot.paramMap.get('accountId') ?? '';
  /** Messages on the wall of the account, newest first. */
  protected readonly messages = lookup(() =>
    sortRows(this.walls.getCuentaIdWallElements(this.accountId), {
      by: 'CreatedDate',
      descending: true,
    }).map((wall) => ({ id: wall.Id, ...this.wallTexts.of(wall) })),
  );

  protected goBack(): Promise<void> {
    return this.screens.goBackFrom(this.url);
  }
}
