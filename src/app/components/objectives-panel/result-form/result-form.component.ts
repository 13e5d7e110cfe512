import { Component, computed, inject, input, output, signal, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../models/event';
import type { Objetivo, Resultado } from '../../../models/objectives';
import { copyOf } from '../../../models/record';
import { ObjetivoResultadoDataService } from '../../../services/data/objetivo-resultado-data.service';
import { LoadingService } from '../../../services/loading.service';
import { NotificationsService } from '../../../services/notifications.service';
import { once } from '../../../services/utils/once';
import { VisitObjectivesService } from '../../../services/visit-objectives/visit-objectives.service';
import { TextareaInputComponent } from '../../inputs/textarea-input.component';
import { ResultFieldsComponent } from '../../result-fields/result-fields.component';
import { refusalOf, valuesOf } from '../../result-fields/result-rules';

/** "Añadir Resultado": what came of an objective. */
@Component({
  selector: 'app-result-form',
  templateUrl: 'result-form.component.html',
  styleUrl: 'result-form.component.css',
  imports: [IonButton, ResultFieldsComponent, TextareaInputComponent],
})
export class ResultFormComponent implements OnDestroy {
  readonly eventSF = input.required<Event>();
  readonly objetivo = input.required<Objetivo>();
  /** The org has the result. */
  readonly saved = output<void>();

  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  /** The same one each time it is sent: the org may have it although its answer was lost. */
  private readonly record = computed(() => this.objectives.newResultOf(this.objetivo()));
  protected readonly typed = signal<Partial<Resultado>>({});
  protected readonly resultado = computed(() => {
    const { Velmo_fld_objetivo__c: code } = this.objetivo();
    return Object.assign(copyOf(this.record()), { Velmo_fld_objetivos__c: code }, this.typed());
  });

  ngOnDestroy(): void {
    Object.assign(this.record(), this.typed());
  }

  protected type(changes: Partial<Resultado>): void {
    this.typed.update((typed) => ({ ...typed, ...changes }));
  }

  protected crearResultado(): Promise<void> {
    return once(this, async () => {
      const refusal = refusalOf(
        this.resultado(),
        this.goals.isRepeated(this.resultado(), this.eventSF()),
      );
      if (refusal) await this.notifications.showAlertAceptar(...refusal);
      else if (await this.loading.during('Guardando…', () => this.save())) this.saved.emit();
    });
  }

  private save(): Promise<boolean> {
    Object.assign(this.record(), this.typed(), valuesOf(this.resultado()));
    return this.objectives.saveResult(this.eventSF(), this.objetivo(), this.record());
  }
}
