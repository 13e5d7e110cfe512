import { Component, input, output } from '@angular/core';
import { iconCloseFilter } from '../../../constants/pictures';
import { IconButtonComponent } from '../icon-button.component';

/** Title of a side panel, with an icon that closes the panel. */
@Component({
  selector: 'app-panel-head',
  template: `
    <header class="panel-head">
      <h2>{{ title() }}</h2>
      <button [icon]="iconCloseFilter" aria-label="Cerrar" (click)="closed.emit()"></button>
    </header>
  `,
  imports: [IconButtonComponent],
})
export class PanelHeadComponent {
  readonly title = input.required<string>();
  readonly closed = output<void>();

  protected readonly iconCloseFilter = iconCloseFilter;
}
