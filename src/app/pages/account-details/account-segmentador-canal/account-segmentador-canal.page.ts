import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type { Account } from '../../../models/account';
import { SegmentationChangeService } from '../../../services/accounts/segmentation-change/segmentation-change.service';
import { SegmentadorCanalDataService } from '../../../services/data/segmentador-canal-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { once } from '../../../services/utils/once';
import { AccountDetailsService } from '../account-details.service';
import { requiredFields, SegmenterFormComponent } from '../segmenter-form/segmenter-form.component';
import { followAnswers } from './follow-answers';

/** Channel segmenter: questions whose answers determine the channel of a point of sale. */
@Component({
  selector: 'page-account-segmentador-canal',
  template: `
    <app-segmenter-form
      *whenRead="['segmentacion', 'segmentadorCanal']"
      [title]="'accountVision360.information.segmentador' | translate"
      [questions]="progress().questions"
      (questionAnswered)="seleccionarRespuesta($event.answer, $event.index)"
    >
      @if (progress().questions.length) {
        <ion-button (click)="save()">
          {{ 'accountDetails.bottomButtons.save' | translate }}
        </ion-button>
      } @else {
        <p class="empty">
          El segmentador todavía no tiene preguntas. Póngase en contacto con soporte.
        </p>
      }
    </app-segmenter-form>
  `,
  styles: `
    :host {
      display: contents;
    }

    p {
      grid-column: 1 / -1;
    }
  `,
  imports: [IonButton, SegmenterFormComponent, TranslatePipe, WhenReadDirective],
})
export class AccountSegmentadorCanalPage {
  readonly account = input.required<Account>();

  private readonly segmentationChange = inject(SegmentationChangeService);
  private readonly details = inject(AccountDetailsService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly tree = inject(SegmentadorCanalDataService);

  private readonly answers = signal<string[]>([]);
  protected readonly progress = computed(() => followAnswers(this.tree.list(), this.answers()));

  /** Stores an answer and clears the answers to all later questions, because these depend on it. */
  protected seleccionarRespuesta(answer: string, index: number): void {
    this.answers.update((answers) => [...answers.slice(0, index), answer]);
  }

  protected save(): Promise<void> {
    return once(this, async () => {
      // After a double tap on "Guardar", the first tap may already have closed the page. The second tap must
      // not save again.
      if (this.details.segmentSelected() !== 'segmentador-canal') return;
      const { channel: Velmo_fld_canalSegunGestor__c, questions } = this.progress();
      this.refusedFields.markMissing(...requiredFields(questions));
      if (!Velmo_fld_canalSegunGestor__c)
        await this.notifications.showAlertAceptar(
          'Aviso',
          'Debe seleccionar una respuesta a la ultima pregunta',
        );
      else if (
        await this.segmentationChange.change(
          this.account().Id,
          { Velmo_fld_canalSegunGestor__c },
          'channelSegmenter',
        )
      )
        this.details.segmentSelected.set('vision');
    });
  }
}
