import { Component, computed, inject, input } from '@angular/core';
import type { Event } from '../../../../models/event';
import { isClosed, isPlanned } from '../../../../services/utils/visit-types';
import { GenericInputNoTitleComponent } from '../../../basics/inputs/generic-input/generic-input.component';
import {
  TextareaInputComponent,
  TextareaInputNoTitleComponent,
} from '../../../basics/inputs/textarea-input.component';
import { VisitFormComponent } from '../../visit-form/visit-form.component';
import type { ReportButton } from '../../visit-report/visit-report.component';
import { FeedbackFormService } from './feedback-form.service';
import { isValidScore, questionGroups, texts } from './feedback-questions';

/** Card "Formulario" in which the user rates the distributor's representative whom they have accompanied. */
@Component({
  selector: 'app-feedback-form',
  templateUrl: 'feedback-form.component.html',
  styleUrl: 'feedback-form.component.css',
  host: { class: 'card fields calm' },
  imports: [
    GenericInputNoTitleComponent,
    TextareaInputComponent,
    TextareaInputNoTitleComponent,
    VisitFormComponent,
  ],
})
export class FeedbackFormComponent {
  readonly eventSF = input.required<Event>();

  protected readonly form = inject(FeedbackFormService);
  protected readonly questionGroups = questionGroups;
  protected readonly scale = [
    '1 = Rara vez',
    '2 = Ocasionalmente',
    '3 = Frecuentemente',
    '4 = Siempre',
  ];
  protected readonly texts = texts;
  protected readonly reportButtons: ReportButton[] = [
    'Enviar informe',
    'Ver Informe',
    'Descargar pdf',
  ];
  protected readonly isValidScore = isValidScore;

  protected readonly answers = computed(() => this.form.answersOf(this.eventSF().Id));
  /** Whether the user can edit the answers, which is impossible once the visit is closed. */
  protected readonly isPlanned = computed(() => isPlanned(this.eventSF()));
  protected readonly validationError = computed(() =>
    this.isPlanned() ? this.form.validationErrorOf(this.answers()) : undefined,
  );
  protected readonly hasReport = computed(
    () => isClosed(this.eventSF()) || (this.isPlanned() && this.form.isSaved(this.eventSF().Id)),
  );

  protected textOf(name: string): string {
    return this.answers()[name] || (this.isPlanned() ? '' : '–');
  }

  protected changeAnswer(name: string, text: string): void {
    this.form.updateDraft(this.eventSF().Id, { [name]: text });
  }
}
