import { Component, inject } from '@angular/core';
import { IonContent, IonMenu, MenuController } from '@ionic/angular';
import { iconCloseFilter } from '../../constants/pictures';
import { EventsService } from '../../services/events.service';
import { IconButtonComponent } from '../icon-button.component';

/** The panel beside a visit that shows one of its objectives, or takes new ones. */
@Component({
  selector: 'app-objectives-panel',
  templateUrl: 'objectives-panel.component.html',
  imports: [IconButtonComponent, IonContent, IonMenu],
})
export class ObjectivesPanelComponent {
  readonly iconCloseFilter = iconCloseFilter;
  titulo = '';

  private readonly menus = inject(MenuController);

  constructor() {
    inject(EventsService)
      .on('clickMenuObjetivos')
      .subscribe(async ({ mode }) => {
        this.titulo = mode === 1 ? 'DETALLE' : 'Nuevo Objetivo';
        await this.menus.enable(true, 'menuObjetivos');
        await this.menus.open('menuObjetivos');
      });
  }

  closeMenuObjetivos(): void {
    void this.menus.close('menuObjetivos');
  }
}
