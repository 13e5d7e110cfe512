import { Component, inject, input } from '@angular/core';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { DateUtilsService } from '../../../services/utils/date-utils.service';

/**
 * Dialog with two months for free products: when their data was transmitted to the brewer, and when they are
 * settled with the distributor.
 */
@Component({
  selector: 'info-extra-modal',
  template: `
    <app-dialog title="Información Extra" [width]="450" (closed)="close()">
      <div class="fields">
        <dl class="field">
          <dt>MES TRANSMISION</dt>
          <dd>{{ nameOf(mesTras()) }}</dd>
        </dl>
        <dl class="field">
          <dt>MES LIQUIDACION</dt>
          <dd>{{ nameOf(mesLiq()) }}</dd>
        </dl>
      </div>
    </app-dialog>
  `,
  imports: [DialogComponent],
})
export class InfoExtraModalComponent extends OverlayDirective {
  /** Month in which the data of the free products was transmitted, from "01" to "12". */
  readonly mesTras = input('');
  readonly mesLiq = input('');

  private readonly dates = inject(DateUtilsService);

  protected nameOf(mes: string): string {
    return this.dates.getMonthName(Number(mes) - 1).toUpperCase();
  }
}
