import { Component, computed, inject, input } from '@angular/core';
import { editIconPath } from '../../../../constants/pictures';
import type { Event } from '../../../../models/event';
import type { Objetivo, Resultado } from '../../../../models/objectives';
import { lookup } from '../../../../services/data/lookup';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { labelOrValue } from '../../../../services/utils/picklists';
import { isClosed } from '../../../../services/utils/visit-types';
import { ObjetivoResultadoDataService } from '../../../../services/visits/objetivo-resultado-data.service';
import { IconButtonComponent } from '../../../basics/icon-button.component';
import { fieldsOf, hasAnswer, type ResultField } from '../../result-fields/result-rules';
import { ModalObjetivoComponent } from '../modal-objetivo/modal-objetivo.component';

interface Line {
  title: string;
  text: string;
  /**
   * Whether the text of this line is short, such as a number or a date. Short texts are next to their title,
   * long texts below it.
   */
  isFigure?: boolean;
}

/** Results of an objective. The user can correct them until the visit is closed. */
@Component({
  selector: 'app-results-list',
  templateUrl: 'results-list.component.html',
  styleUrl: 'results-list.component.css',
  imports: [IconButtonComponent],
})
export class ResultsListComponent {
  readonly eventSF = input.required<Event>();
  readonly objetivo = input.required<Objetivo>();

  protected readonly editIconPath = editIconPath;
  protected readonly isClosed = computed(() => isClosed(this.eventSF()));
  private readonly goals = inject(ObjetivoResultadoDataService);
  protected readonly resultados = lookup(() =>
    this.goals.getResultadosByObjetivoId(this.objetivo().Id),
  );

  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly dates = inject(DateUtilsService);

  protected modificarComentarioResultado(resultado: Resultado): void {
    void this.notifications.openModal(ModalObjetivoComponent, {
      eventSF: this.eventSF(),
      resultado,
    });
  }

  protected linesOf(resultado: Resultado): Line[] {
    const resultLabel = this.labelOf(resultado, 'Velmo_fld_resultado__c');
    const answerLabel = this.labelOf(resultado, 'Velmo_fld_respuestaDelResultado__c');
    const comment = { title: 'COMENTARIO', text: resultado.Velmo_fld_comentarioResultado__c };
    const figures = fieldsOf(resultado).map((field) => ({
      title: field.listTitle ?? field.title,
      text: this.textOf(resultado, field),
      isFigure: true,
    }));
    return hasAnswer(resultado)
      ? [
          { title: 'RESULTADO', text: resultLabel },
          { title: 'RESPUESTA', text: answerLabel },
          ...figures,
          comment,
        ]
      : [{ title: 'RESULTADO', text: resultLabel }, comment, ...figures];
  }

  private textOf(resultado: Resultado, { name, kind }: ResultField): string {
    const value = resultado[name] as string | number | null;
    if (value === null) return '';
    if (kind === 'number') return value.toLocaleString('es', { maximumFractionDigits: 20 });
    return kind === 'day'
      ? this.dates.formatDateToTables(value)
      : this.labelOf(resultado, name) || String(value);
  }

  private labelOf(resultado: Resultado, name: keyof Resultado): string {
    const entries = this.picklists.of(this.goals.resultados.apiName, name)();
    return labelOrValue(resultado[name] as string, entries);
  }
}
