import { computed, inject, Injectable, signal } from '@angular/core';
import { AlertAnswer, answerOf, staysOpen, type Alerta } from '../../models/alert';
import type { PicklistEntry } from '../../models/picklist';
import { copyOf } from '../../models/record';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { OcultarPicklistValueService } from '../../services/data/ocultar-picklist-value.service';
import { NotificationsService } from '../../services/notifications.service';
import { PicklistsService } from '../../services/picklists.service';
import { SavingService } from '../../services/saving.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { withTicked } from '../../services/utils/lists';
import { connectionFailure } from '../../services/utils/messages';
import { once } from '../../services/utils/once';
import { withoutHidden } from '../../services/utils/picklists';
import { ActivityWizardService } from '../add-activity-modal/activity-wizard.service';
import { AlertaConfigModalComponent } from '../alerta-config-modal/alerta-config-modal.component';
import type { AlertRow } from './alert-row';

/** What the user does about an alert. Each way tells him when the org has not accepted it. */
@Injectable({ providedIn: 'root' })
export class AlertAnswersService {
  private readonly alertas = inject(AlertasDataService);
  private readonly hiddenValues = inject(OcultarPicklistValueService);
  private readonly picklists = inject(PicklistsService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  private readonly wizard = inject(ActivityWizardService);
  private readonly dates = inject(DateUtilsService);

  /** The answer that closes them is on its way. */
  private readonly closing = signal<ReadonlySet<Alerta>>(new Set());
  /** The alerts with which the user is done, on whatever screen. One whose answer the org refuses is open again. */
  readonly done = computed(() =>
    withTicked(this.closing(), this.alertas.getAlertasCerradas(), true),
  );

  /** Lets the user choose an answer, and write a comment. */
  showModal(alerta: Alerta): Promise<void> {
    return this.unlessDone(alerta, () =>
      this.notifications.openModal(AlertaConfigModalComponent, {
        alerta,
        values: this.answersTo(alerta),
        valor: this.picklists.of(this.alertas.apiName, 'Velmo_fld_ResultadoNPS__c')(),
        save: (answered) => this.send(alerta, answered),
      }),
    );
  }

  alertaRevisada(alerta: Alerta): Promise<void> {
    const reviewed = { Velmo_fld_seleccionarRespuesta__c: AlertAnswer.Reviewed };
    return this.unlessDone(alerta, () =>
      this.send(alerta, Object.assign(copyOf(alerta), reviewed)),
    );
  }

  /** Without a day the alert is not put off any more. */
  async posponer(alerta: Alerta, day: string): Promise<void> {
    await this.update(alerta, { Velmo_fld_posponerA__c: this.dates.getDayFromSFDate(day) });
  }

  /** Plans a visit, which answers the alert. */
  createVisit({ alerta, pdv }: AlertRow): Promise<void> {
    return this.unlessDone(alerta, async () => {
      if (!pdv)
        await this.notifications.showAlertAceptar(
          'Fallo al crear la visita',
          'No se pueden crear visitas si no tienes asignado el PdV',
        );
      else await this.wizard.planFromAlert(alerta);
    });
  }

  /** A hurried user taps twice, also on an alert that is done. */
  private async unlessDone(alerta: Alerta, work: () => Promise<unknown>): Promise<void> {
    if (!this.done().has(alerta)) await once(alerta, work);
  }

  /** Those that the org has for this type of alert, and does not hide. */
  private answersTo({ Velmo_fld_tipo__c: type }: Alerta): PicklistEntry[] {
    const object = this.alertas.apiName;
    const hidden = this.hiddenValues
      .getHidePicklistValues('Velmo_fld_objeto__c', object)
      .filter(
        (row) =>
          row['Velmo_fld_campoMaestro__c'] === 'Velmo_fld_tipo__c' &&
          row['Velmo_fld_valorCampoMaestro__c'] === type,
      );
    const answers = this.picklists.of(object, 'Velmo_fld_seleccionarRespuesta__c', () => type);
    return withoutHidden(answers(), hidden);
  }

  /** Tells whether the org has the answer. */
  private async send(alerta: Alerta, answered: Alerta): Promise<boolean> {
    const closes = !staysOpen(answered);
    this.noteClosing(alerta, closes);
    const accepted = await this.update(alerta, answerOf(answered));
    // The org has closed it by itself.
    if (accepted && closes) this.alertas.noteUpdated(alerta, { Velmo_fld_alertaActiva__c: false });
    this.noteClosing(alerta, false);
    return accepted;
  }

  private update(alerta: Alerta, changes: Partial<Alerta>): Promise<boolean> {
    const tell = () => this.notifications.showToast(connectionFailure);
    return this.saving.update(this.alertas, alerta, changes, tell, { isStep: true });
  }

  private noteClosing(alerta: Alerta, isClosing: boolean): void {
    this.closing.update((closing) => withTicked(closing, [alerta], isClosing));
  }
}
