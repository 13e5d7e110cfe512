import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { iconoDesplegar } from '../../constants/pictures';

/** Button that opens the filters of a list: `<app-filter-button (click)="filtrar()" />`. */
@Component({
  selector: 'app-filter-button',
  template: `
    <ion-button fill="outline">
      Filtrar
      <img slot="end" alt="" width="14" [src]="iconoDesplegar" />
    </ion-button>
    @if (isFiltered()) {
      <i role="img" aria-label="Hay filtros activos"></i>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      flex: none;
    }

    i {
      position: absolute;
      top: -1px;
      right: 8px;
      width: 12px;
      height: 12px;
      border: 1px solid var(--paper);
      border-radius: 50%;
      background: var(--amber);
    }
  `,
  imports: [IonButton],
})
export class FilterButtonComponent {
  /** Whether a filter is active, so that some entries of the list may be hidden. */
  readonly isFiltered = input(false);

  protected readonly iconoDesplegar = iconoDesplegar;
}
