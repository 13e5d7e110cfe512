import { Component, computed, inject, input, signal, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Event } from '../../../../models/event';
import type { Resultado } from '../../../../models/objectives';
import { copyOf } from '../../../../models/record';
import { SavingService } from '../../../../services/saving/saving.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { once } from '../../../../services/utils/once';
import { ObjetivoResultadoDataService } from '../../../../services/visits/objetivo-resultado-data.service';
import { OrgVisitService } from '../../../../services/visits/visit-closing/org-visit.service';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../../basics/dialog/overlay.directive';
import { TextareaInputComponent } from '../../../basics/inputs/textarea-input.component';
import { ResultFieldsComponent } from '../../result-fields/result-fields.component';
import { correctedValuesOf } from '../../result-fields/result-rules';

/** Dialog for correcting a result of an objective. Stays open until the org has accepted the change. */
@Component({
  selector: 'modal-objetivo',
  templateUrl: 'modal-objetivo.component.html',
  imports: [
    DialogComponent,
    IonButton,
    ResultFieldsComponent,
    TextareaInputComponent,
    TranslatePipe,
  ],
})
export class ModalObjetivoComponent extends OverlayDirective implements OnDestroy {
  readonly eventSF = input.required<Event>();
  readonly resultado = input.required<Resultado>();

  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  private readonly translate = inject(TranslateService);

  private readonly draft = signal<Partial<Resultado>>({});
  protected readonly edited = computed(() => {
    const edited = copyOf(this.resultado());
    const { Velmo_fld_comentarioResultado__c: comment } = edited;
    // Instead of an empty comment, the org can have the placeholder "Comentario de los resultados". Show an
    // empty field then.
    if (comment === this.translate.instant('activityInformation.results.msgDefault'))
      edited.Velmo_fld_comentarioResultado__c = '';
    return Object.assign(edited, this.draft());
  });

  /** Discards a correction that the org has rejected, no matter how the user closes the dialog. */
  ngOnDestroy(): void {
    this.saving.discardRejected(this.goals.resultados, this.resultado());
  }

  protected updateDraft(changes: Partial<Resultado>): void {
    this.draft.update((typed) => ({ ...typed, ...changes }));
  }

  protected modificar(): Promise<void> {
    return once(this, async () => {
      if (this.goals.isDuplicate(this.edited(), this.eventSF()))
        await this.notifications.showToast('El resultado ya existe para esta visita.');
      else if (await this.loading.during('Guardando…', () => this.save())) await this.close();
    });
  }

  /** Saves the corrected result. Returns false only if the user can retry the save. */
  private async save(): Promise<boolean> {
    if (await this.orgVisits.hasEndedElsewhere(this.eventSF().Id)) return true;
    const edited = this.edited();
    const { Velmo_fld_comentarioResultado__c, Velmo_fld_respuestaDelResultado__c } = edited;
    return this.goals.updateResultado(this.resultado(), {
      Velmo_fld_comentarioResultado__c,
      Velmo_fld_respuestaDelResultado__c,
      ...correctedValuesOf(edited, this.resultado()),
    });
  }
}
