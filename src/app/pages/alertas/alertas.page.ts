import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { WallTextsService } from '../../components/accounts/wall-card/wall-texts.service';
import { IconButtonComponent } from '../../components/basics/icon-button.component';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { ListEndComponent } from '../../components/basics/tables/list-end.component';
import { RenderedRows } from '../../components/basics/tables/rendered-rows';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { flechaVerde, informacionPolitica } from '../../constants/pictures';
import type { Wall } from '../../models/wall';
import { AccountDataService } from '../../services/data/account-data.service';
import { lookup } from '../../services/data/lookup';
import { UserDataService } from '../../services/data/user-data.service';
import { WallDataService } from '../../services/data/wall-data.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { sortRows } from '../../services/utils/sort-rows';
import { WallModalComponent } from './wall-modal/wall-modal.component';

/** Page "Mensajes": messages that are addressed to the user, from the walls of all their accounts. */
@Component({
  selector: 'page-alertas',
  templateUrl: 'alertas.page.html',
  styleUrl: 'alertas.page.css',
  imports: [
    IconButtonComponent,
    IonContent,
    ListEndComponent,
    PageHeaderComponent,
    TranslatePipe,
    WhenReadDirective,
  ],
})
export class AlertasPage {
  private readonly accounts = inject(AccountDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly screens = inject(ScreensService);
  private readonly users = inject(UserDataService);
  private readonly walls = inject(WallDataService);
  private readonly wallTexts = inject(WallTextsService);

  protected readonly pictures = { flechaVerde, informacionPolitica };
  protected readonly renderedRows = new RenderedRows(
    lookup(() =>
      sortRows(this.walls.obtenerMensajesPorUsuario(this.users.userId), {
        by: 'CreatedDate',
        descending: false,
      }).flatMap((wall) => {
        const cuenta = this.accounts.getAccountById(wall.Velmo_fld_cuenta__c ?? '')?.Name;
        return cuenta ? { wall, cuenta, ...this.wallTexts.of(wall) } : [];
      }),
    ),
  );

  protected showMenssageDetails(wall: Wall): void {
    void this.notifications.openModal(WallModalComponent, { wall }, { isReadOnly: true });
  }

  protected open360PdvPage({ Velmo_fld_cuenta__c: account }: Wall): void {
    this.screens.openAccount(account!);
  }
}
