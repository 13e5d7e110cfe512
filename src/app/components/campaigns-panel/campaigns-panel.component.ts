import { Component, inject } from '@angular/core';
import { IonContent, IonMenu, MenuController } from '@ionic/angular';
import { EventsService } from '../../services/events.service';

/** The panel beside a visit that offers the campaigns it can take part in. */
@Component({
  selector: 'app-campaigns-panel',
  template: `
    <ion-menu
      aria-label="Campañas"
      side="end"
      menuId="menuCampania"
      contentId="shell"
      [swipeGesture]="false"
    >
      <header class="panel-head"><h2>Campañas</h2></header>
      <ion-content />
    </ion-menu>
  `,
  imports: [IonContent, IonMenu],
})
export class CampaignsPanelComponent {
  private readonly menus = inject(MenuController);

  constructor() {
    inject(EventsService)
      .on('clickMenuCampania')
      .subscribe(async () => {
        await this.menus.enable(true, 'menuCampania');
        await this.menus.open('menuCampania');
      });
  }
}
