/*
 * Draws a button for each label it is given and passes a click, with the visit's ID, to
 * VisitReportService. The label is both the text on the button and the key that selects the
 * action.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { once } from '../../../services/utils/once';
import { VisitReportService } from './visit-report.service';

export type ReportButton = 'Ver Informe' | 'Descargar PDF' | 'Descargar pdf' | 'Enviar informe';

/** Buttons for opening or mailing the report of a visit. They are disabled while the visit has no report. */
@Component({
  selector: 'app-visit-report',
  template: `
    @for (button of buttons(); track button) {
      <ion-button fill="outline" [disabled]="disabled()" (click)="run(button)">{{
        button
      }}</ion-button>
    }
  `,
  styles: ':host { display: contents }',
  imports: [IonButton],
})
export class VisitReportComponent {
  readonly idVisita = input.required<string>();
  readonly buttons = input.required<ReportButton[]>();
  readonly disabled = input(false);

  private readonly report = inject(VisitReportService);
  /**
   * The Record type makes the compiler demand an action for each label in ReportButton. Both
   * spellings of the download label mail the report to the visit's owner.
   */
  private readonly actions: Record<ReportButton, (idVisita: string) => Promise<void>> = {
    'Ver Informe': (id) => this.report.abrirPdf(id),
    'Descargar PDF': (id) => this.report.descargarPdf(id),
    'Descargar pdf': (id) => this.report.descargarPdf(id),
    'Enviar informe': (id) => this.report.sendMail(id),
  };

  protected async run(button: ReportButton): Promise<void> {
    await once(this, () => this.actions[button](this.idVisita()));
  }
}
