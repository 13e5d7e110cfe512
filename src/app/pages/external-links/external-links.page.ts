import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { TranslatePipe } from '@ngx-translate/core';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { AddActivityModalComponent } from '../../components/visits/add-activity-modal/add-activity-modal.component';
import { linkButtonsArray } from '../../constants/menus';
import { flechaAvanzarVerde } from '../../constants/pictures';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { lookup } from '../../services/data/lookup';
import { NotificationsService } from '../../services/screen/notifications.service';
import { WebviewService } from '../../services/screen/webview.service';

/**
 * Page "Enlaces externos": links to the company's other systems. Links for which the org has no address are
 * hidden.
 */
@Component({
  selector: 'page-external-links',
  templateUrl: 'external-links.page.html',
  styleUrl: 'external-links.page.css',
  imports: [PageHeaderComponent, IonContent, TranslatePipe, WhenReadDirective],
})
export class ExternalLinksPage {
  readonly flechaAvanzarVerde = flechaAvanzarVerde;

  private readonly links = inject(EnlaceDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);

  protected readonly buttons = lookup(() =>
    linkButtonsArray.filter(({ id }) => this.showButton(id)),
  );

  showButton(name: string): boolean {
    return !!this.links.getEnlaceByName(name);
  }

  openLink(id: string): Promise<unknown> {
    const url = this.links.getEnlaceByName(id);
    switch (id) {
      case 'tapforge':
      case 'SalesforceVelmo':
      case 'appTessaro':
      case 'sfdcInstance':
        return this.webview.openSafari(url);
      case 'sosMovilidad':
        return this.webview.openWebViewWithParams(url, [{ name: 'app', value: 'ZOLK' }]);
      case 'sfdcCases':
        return this.selectAccount(url);
      default:
        return this.webview.openSFOAuth(url);
    }
  }

  /**
   * Opens the org's page for support cases. Each case belongs to a point of sale. Therefore, the user first
   * selects a point of sale, and its ID is added to the URL.
   */
  async selectAccount(url: string): Promise<void> {
    const account = await this.notifications.openModal(
      AddActivityModalComponent,
      { page: 'select-account', isCaseView: true },
      { isReadOnly: true },
    );
    if (account)
      await this.webview.openURLWithParams(url, [{ name: 'AccountId', value: account.Id }]);
  }
}
