import { Component, computed, DestroyRef, inject, input } from '@angular/core';
import { IonButton, IonRadio, IonRadioGroup, NavController } from '@ionic/angular';
import { iconCruzVerde } from '../../../../constants/pictures';
import type { Event } from '../../../../models/event';
import { mandatoryFieldsHeading } from '../../../../services/utils/messages';
import { once } from '../../../../services/utils/once';
import { isPlanned } from '../../../../services/utils/visit-types';
import {
  TextareaInputComponent,
  TextareaInputNoTitleComponent,
} from '../../../basics/inputs/textarea-input.component';
import { VisitFormComponent } from '../../visit-form/visit-form.component';
import type { ReportButton } from '../../visit-report/visit-report.component';
import {
  missingAnswerMessage,
  type Checklist,
  type ChecklistAnswers,
  type TextKey,
} from './checklists';
import { VisitChecklistService } from './visit-checklist.service';

/** Checklist "Revisión de puntos" of a meeting with a distributor. */
@Component({
  selector: 'app-visit-checklist',
  templateUrl: 'visit-checklist.component.html',
  styleUrl: 'visit-checklist.component.css',
  host: { class: 'calm' },
  imports: [
    IonButton,
    IonRadio,
    IonRadioGroup,
    TextareaInputComponent,
    TextareaInputNoTitleComponent,
    VisitFormComponent,
  ],
})
export class VisitChecklistComponent {
  readonly eventSF = input.required<Event>();
  readonly checklist = input.required<Checklist>();

  protected readonly form = inject(VisitChecklistService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly navigation = inject(NavController);

  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly missingAnswerMessage = missingAnswerMessage;
  protected readonly reportButtons: ReportButton[] = [
    'Ver Informe',
    'Descargar PDF',
    'Enviar informe',
  ];
  protected readonly isPlanned = computed(() => isPlanned(this.eventSF()));
  protected readonly answers = computed(() => this.form.answersOf(this.eventSF().Id));
  protected readonly validationError = computed(() => {
    const open = this.checklist().questions.filter((question) =>
      missingAnswerMessage(question, this.answers()),
    );
    return open.length
      ? [mandatoryFieldsHeading, ...open.map(({ label }) => label)].join('\n')
      : undefined;
  });

  protected textOf(key: TextKey): string {
    return this.answers()[key] || (this.isPlanned() ? '' : '–');
  }

  protected changeAnswer(key: keyof ChecklistAnswers, value: string | boolean): void {
    this.form.updateDraft(this.eventSF().Id, { [key]: value });
  }

  /**
   * Saves the answers if necessary, and then opens the page for adding an action plan to the visit. The
   * answers of a closed visit can't be saved any more, so the page opens at once.
   */
  protected async sendPlanButton(): Promise<void> {
    await once(this, async () => {
      const { Id: idVisita } = this.eventSF();
      const isSaved =
        !this.isPlanned() ||
        this.form.isUpToDate(idVisita) ||
        (await this.form.save(this.eventSF()));
      if (isSaved && !this.destroyRef.destroyed)
        await this.navigation.navigateForward([
          '/account-action-plans-details',
          { idVisita, aux: 1 },
        ]);
    });
  }
}
