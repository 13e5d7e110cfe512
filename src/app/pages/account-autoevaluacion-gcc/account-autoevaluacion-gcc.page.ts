import { Component, computed, inject, untracked } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton, IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { GenericInputNoTitleComponent } from '../../components/basics/inputs/generic-input/generic-input.component';
import { SelectInputNoTitleComponent } from '../../components/basics/inputs/select-input/select-input.component';
import { selectableOptions } from '../../components/basics/inputs/select-input/select-option';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { AutoevaluacionGccDataService } from '../../services/data/autoevaluacion-gcc-data.service';
import { PicklistsService } from '../../services/org/picklists.service';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { ScreensService } from '../../services/screen/screens.service';
import { failedRequestMessage } from '../../services/utils/messages';
import { once } from '../../services/utils/once';
import { getLabelByPicklistValue } from '../../services/utils/picklists';
import { AutoevaluacionGccService, otherAnswer } from './autoevaluacion-gcc.service';

/** Page on which sales managers assess their own work at a point of sale. */
@Component({
  selector: 'page-account-autoevaluacion-gcc',
  templateUrl: 'account-autoevaluacion-gcc.page.html',
  styleUrl: 'account-autoevaluacion-gcc.page.css',
  imports: [
    GenericInputNoTitleComponent,
    IonButton,
    IonContent,
    PageHeaderComponent,
    SelectInputNoTitleComponent,
    TranslatePipe,
    WhenReadDirective,
  ],
})
export class AccountAutoevaluacionGCCPage {
  private readonly answers = inject(AutoevaluacionGccDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly screens = inject(ScreensService);
  private readonly service = inject(AutoevaluacionGccService);
  private readonly url = inject(Router).url;

  private readonly accountId = inject(ActivatedRoute).snapshot.paramMap.get('AccountId') ?? '';
  private readonly preguntaAutoEvSelect = this.picklists.of(
    this.answers.apiName,
    'Velmo_fld_pregunta__c',
  );
  private readonly respuestaAutoEvSelect = this.picklists.of(
    this.answers.apiName,
    'Velmo_fld_respuesta__c',
  );
  /**
   * Answers of the self-assessment that were saved before the page opened. They stay visible next to the new
   * answers, even after the user has saved the new ones.
   */
  private readonly autoevaluacionOldData = computed(() =>
    untracked(() =>
      this.answers.getAutoevaluacionGCCByPdv(this.accountId).map((answer) => ({ ...answer })),
    ),
  );

  protected readonly questions = computed(() =>
    selectableOptions(this.preguntaAutoEvSelect()).map(({ value, label }) => {
      const options = this.picklists.of(
        this.answers.apiName,
        'Velmo_fld_respuesta__c',
        () => value,
      )();
      return {
        value,
        label,
        options,
        isRespuestaOtro: options[0]?.value === otherAnswer,
        last: this.getLastRespuestaAutoEv(value),
      };
    }),
  );
  /** New answers that the user has entered, by the code of the question. */
  protected readonly respuestas = { ...this.service.drafts.of(this.accountId) };
  protected readonly isUnsaved = computed(() => this.service.drafts.has(this.accountId));

  protected goBack(): Promise<void> {
    return this.screens.goBackFrom(this.url);
  }

  protected answer(question: string, answer: string): void {
    const { drafts } = this.service;
    this.respuestas[question] = answer;
    drafts.update(this.accountId, { [question]: answer });
    if (!answer) drafts.forget(this.accountId, { [question]: answer });
  }

  protected saveAutoEv(): Promise<void> {
    const answers = this.questions().flatMap(({ value, isRespuestaOtro }) => {
      const answer = this.respuestas[value];
      if (!answer) return [];
      const answerFields = isRespuestaOtro
        ? { Velmo_fld_respuesta__c: otherAnswer, Velmo_fld_respuestatexto__c: answer }
        : { Velmo_fld_respuesta__c: answer };
      return { Velmo_fld_pregunta__c: value, ...answerFields };
    });
    return once(this, async () => {
      if (!answers.length)
        return this.notifications.showToast('Debe responder al menos a una pregunta');
      const { failed: unsavedAnswers, reason } = await this.loading.during('Guardando…', () =>
        this.service.upsertAutoevaluacionGCC(this.accountId, answers),
      );
      await this.notifications.showToast(
        unsavedAnswers.length
          ? failedRequestMessage('guardar la autoevaluación', reason)
          : 'Datos guardados correctamente',
      );
    });
  }

  private getLastRespuestaAutoEv(question: string): string {
    const last = this.autoevaluacionOldData().find(
      ({ Velmo_fld_pregunta__c }) => Velmo_fld_pregunta__c === question,
    );
    if (last?.Velmo_fld_respuesta__c === otherAnswer) return last.Velmo_fld_respuestatexto__c;
    return getLabelByPicklistValue(
      last?.Velmo_fld_respuesta__c ?? '',
      this.respuestaAutoEvSelect(),
    );
  }
}
