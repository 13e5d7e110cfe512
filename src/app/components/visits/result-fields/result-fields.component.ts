import { Component, computed, inject, input, output } from '@angular/core';
import type { Resultado } from '../../../models/objectives';
import { PicklistsService } from '../../../services/org/picklists.service';
import { getDependentElements } from '../../../services/utils/picklists';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import { DateInputComponent } from '../../basics/inputs/date-input/date-input.component';
import { NumberInputComponent } from '../../basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { DownloadErrorComponent } from '../../basics/when-read.directive';
import { correctableFieldsOf, fieldsOf, hasAnswer } from './result-rules';

/**
 * Input fields for a result. The objective determines the possible types of results, and each type has its
 * own fields.
 */
@Component({
  selector: 'app-result-fields',
  templateUrl: 'result-fields.component.html',
  styleUrl: 'result-fields.component.css',
  imports: [DateInputComponent, NumberInputComponent, SelectInputComponent, DownloadErrorComponent],
})
export class ResultFieldsComponent {
  readonly resultado = input.required<Resultado>();
  /**
   * Whether the user is correcting a result that the org already has. The type of such a result can't be
   * changed.
   */
  readonly isCorrection = input(false);
  readonly changed = output<Partial<Resultado>>();

  protected readonly hasAnswer = computed(() => hasAnswer(this.resultado()));
  protected readonly fields = computed(() => {
    if (!this.isCorrection()) return fieldsOf(this.resultado());
    return correctableFieldsOf(this.resultado()).map((field) => ({
      ...field,
      title: field.editTitle ?? field.listTitle ?? field.title,
    }));
  });

  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly picklists = inject(PicklistsService);
  private readonly objetivoSelect = this.picklists.of(
    this.goals.objetivos.apiName,
    'Velmo_fld_objetivo__c',
  );
  protected readonly resultadoSelect = this.entriesOf('Velmo_fld_resultado__c');
  protected readonly marcaSelect = this.entriesOf('Velmo_fld_MarcaPLV__c');
  protected readonly resultados = computed(() =>
    getDependentElements(
      this.objetivoSelect(),
      this.resultado().Velmo_fld_objetivos__c,
      this.resultadoSelect(),
    ),
  );
  protected readonly respuestas = this.entriesOf(
    'Velmo_fld_respuestaDelResultado__c',
    () => this.resultado().Velmo_fld_resultado__c,
  );

  protected readonly noRespuesta = [{ value: '', label: '–' }];

  /** Changes the type of the result. Clears the answer, because each type has its own answers. */
  protected chooseResultado(code: string): void {
    this.changed.emit({ Velmo_fld_resultado__c: code, Velmo_fld_respuestaDelResultado__c: '' });
  }

  protected change(name: keyof Resultado, value: unknown): void {
    this.changed.emit({ [name]: value });
  }

  private entriesOf(field: string, controlling?: () => string) {
    return this.picklists.of(this.goals.resultados.apiName, field, controlling);
  }
}
