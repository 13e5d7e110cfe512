import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { iconoDesplegar } from '../../constants/pictures';

/** Opens the filters of a list: `<app-filter-button (click)="filtrar()" />`. */
@Component({
  selector: 'app-filter-button',
  template: `
    <ion-button fill="outline">
      Filtrar
      <img slot="end" alt="" width="14" [src]="iconoDesplegar" />
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
  `,
  imports: [IonButton],
})
export class FilterButtonComponent {
  protected readonly iconoDesplegar = iconoDesplegar;
}
