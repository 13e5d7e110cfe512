import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonMenu, MenuController } from '@ionic/angular';
import { iconCloseFilter } from '../../constants/pictures';
import { EventsService, type EventNamed } from '../../services/events.service';
import { IconButtonComponent } from '../icon-button.component';
import { ResultFormComponent } from './result-form/result-form.component';
import { ResultsListComponent } from './results-list/results-list.component';

/** The panel beside a visit that shows one of its objectives, or takes new ones. */
@Component({
  selector: 'app-objectives-panel',
  templateUrl: 'objectives-panel.component.html',
  imports: [IconButtonComponent, IonContent, IonMenu, ResultFormComponent, ResultsListComponent],
})
export class ObjectivesPanelComponent {
  protected readonly iconCloseFilter = iconCloseFilter;
  /** Nothing while the panel is closed: each opening starts afresh. */
  protected readonly shown = signal<EventNamed<'clickMenuObjetivos'> | undefined>(undefined);
  protected readonly showPanelResultado = signal(false);
  protected readonly titulo = computed(() =>
    this.shown()?.objetivo ? 'DETALLE' : 'Nuevo Objetivo',
  );

  private readonly menus = inject(MenuController);

  constructor() {
    inject(EventsService)
      .on('clickMenuObjetivos')
      .subscribe(async (event) => {
        this.shown.set(event);
        this.showPanelResultado.set(!!event.showPanelResultado);
        await this.menus.enable(true, 'menuObjetivos');
        await this.menus.open('menuObjetivos');
      });
  }

  protected closeMenuObjetivos(): void {
    void this.menus.close('menuObjetivos');
  }
}
