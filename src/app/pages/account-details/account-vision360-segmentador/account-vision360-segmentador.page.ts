import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type { Account } from '../../../models/account';
import type { BarometroPerfil } from '../../../models/segmentation';
import { SegmentationChangeService } from '../../../services/accounts/segmentation-change/segmentation-change.service';
import { BarometroPerfilDataService } from '../../../services/data/barometro-perfil-data.service';
import { BarometroPreguntasDataService } from '../../../services/data/barometro-preguntas-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { once } from '../../../services/utils/once';
import { AccountDetailsService } from '../account-details.service';
import {
  requiredFields,
  SegmenterFormComponent,
  type Question,
} from '../segmenter-form/segmenter-form.component';
import { barometerQuestions } from './barometer-questions';
import { ModalInfoBarometroComponent } from './modal-info-barometro/modal-info-barometro.component';

/** Barometer: questions to the owner of a point of sale, whose answers determine its profile. */
@Component({
  selector: 'page-account-vision360-segmentador',
  templateUrl: 'account-vision360-segmentador.page.html',
  styles: `
    :host {
      display: contents;
    }

    div > ion-button {
      justify-self: start;
    }
  `,
  imports: [IonButton, SegmenterFormComponent, TranslatePipe, WhenReadDirective],
})
export class AccountVision360SegmentadorPage {
  readonly account = input.required<Account>();

  private readonly changes = inject(SegmentationChangeService);
  protected readonly details = inject(AccountDetailsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly profiles = inject(BarometroPerfilDataService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly texts = inject(BarometroPreguntasDataService);

  private readonly answers = signal<[string, string, string, string]>(['', '', '', '']);
  protected readonly questions = computed(() => {
    const texts = barometerQuestions(this.texts.getSegmentador());
    return this.answers().map((answer, at): Question => {
      const field = `Velmo_fld_pregunta${at + 1}__c`;
      return {
        field,
        title: texts[at],
        options: this.picklists.of(this.profiles.apiName, field)(),
        answer,
      };
    });
  });

  protected answer(at: number, answer: string): void {
    this.answers.update((answers) => answers.with(at, answer) as typeof answers);
  }

  protected save(): Promise<void> {
    return once(this, async () => {
      const answers = this.answers();
      const profile = this.profiles.getSegmento(...answers);
      this.refusedFields.markMissing(...requiredFields(this.questions()));
      if (answers.includes('')) await this.tell('Debe responder a todas las preguntas');
      else if (!profile?.Velmo_fld_segmento__c)
        await this.tell('Hay algo mal en los datos, pongase en contacto con soporte');
      else if (await this.loading.during('Guardando…', () => this.change(profile)))
        this.details.segmentSelected.set('vision');
    });
  }

  protected openInfo(): void {
    void this.notifications.openModal(ModalInfoBarometroComponent, {}, { isReadOnly: true });
  }

  private change({
    Velmo_fld_segmento__c: KX_fld_perfil__c,
    Velmo_fld_subsegmento__c,
  }: BarometroPerfil): Promise<boolean> {
    const changes = { KX_fld_perfil__c, Velmo_fld_subsegmento__c };
    return this.changes.change(this.account().Id, changes, 'barometer');
  }

  private tell(message: string): Promise<true> {
    return this.notifications.showAlertAceptar('Error', message);
  }
}
