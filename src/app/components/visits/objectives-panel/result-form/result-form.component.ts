import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../../models/event';
import type { Objetivo, Resultado } from '../../../../models/objectives';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../../services/screen/refused-fields.service';
import { once } from '../../../../services/utils/once';
import { ObjetivoResultadoDataService } from '../../../../services/visits/objetivo-resultado-data.service';
import { VisitObjectivesService } from '../../../../services/visits/visit-objectives/visit-objectives.service';
import { TextareaInputComponent } from '../../../basics/inputs/textarea-input.component';
import { ResultFieldsComponent } from '../../result-fields/result-fields.component';
import { requiredFieldsOf, validationErrorOf, valuesOf } from '../../result-fields/result-rules';

/** Form "Añadir Resultado" for a new result of an objective. */
@Component({
  selector: 'app-result-form',
  templateUrl: 'result-form.component.html',
  styleUrl: 'result-form.component.css',
  imports: [IonButton, ResultFieldsComponent, TextareaInputComponent],
})
export class ResultFormComponent {
  readonly eventSF = input.required<Event>();
  readonly objetivo = input.required<Objetivo>();
  /** Emitted when the new result was saved or discarded. */
  readonly finished = output<void>();

  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  protected readonly resultado = computed(() => this.objectives.resultDraftOf(this.objetivo()));

  protected updateDraft(changes: Partial<Resultado>): void {
    this.objectives.updateResultDraft(this.objetivo(), changes);
  }

  protected cancel(): void {
    this.objectives.discardResultDraft(this.objetivo());
    this.finished.emit();
  }

  protected crearResultado(): Promise<void> {
    return once(this, async () => {
      const validationError = validationErrorOf(
        this.resultado(),
        this.goals.isDuplicate(this.resultado(), this.eventSF()),
      );
      this.refusedFields.markMissing(
        ...(validationError ? requiredFieldsOf(this.resultado()) : []),
      );
      if (validationError) await this.notifications.showAlertAceptar(...validationError);
      else if (await this.loading.during('Guardando…', () => this.save())) this.finished.emit();
    });
  }

  private save(): Promise<boolean> {
    const figures = valuesOf(this.resultado());
    return this.objectives.saveResult(this.eventSF(), this.objetivo(), figures);
  }
}
