import { computed, inject, Injectable, signal } from '@angular/core';
import { AlertAnswer, answerOf, staysOpen, type Alerta } from '../../../models/alert';
import type { Event } from '../../../models/event';
import type { PicklistEntry } from '../../../models/picklist';
import { copyOf } from '../../../models/record';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { OcultarPicklistValueService } from '../../../services/data/ocultar-picklist-value.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { EditDrafts } from '../../../services/saving/edit-drafts';
import { FollowUpService, type FollowUp } from '../../../services/saving/follow-up.service';
import { SavingService } from '../../../services/saving/saving.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { withSelection } from '../../../services/utils/lists';
import { reasonOrConnectionFailure } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { withoutHidden } from '../../../services/utils/picklists';
import type { CreatedVisit } from '../../../services/visits/visit-creation.service';
import { withTimeout } from '../../../services/utils/with-timeout';
import { AlertClosingService } from '../../../services/visits/alert-closing.service';
import { ActivityWizardService } from '../../visits/add-activity-modal/activity-wizard.service';
import { AlertaConfigModalComponent } from '../alerta-config-modal/alerta-config-modal.component';
import type { AlertRow } from './alert-row';

interface MissingSteps {
  visit: Event;
  steps: FollowUp[];
}

/**
 * Answers, reviews and postpones alerts, and plans visits that answer an alert. Tells the user about
 * failures.
 */
@Injectable({ providedIn: 'root' })
export class AlertAnswersService {
  private readonly alertas = inject(AlertasDataService);
  private readonly alertClosing = inject(AlertClosingService);
  private readonly downloads = inject(DownloadsService);
  private readonly events = inject(EventDataService);
  private readonly followUps = inject(FollowUpService);
  private readonly hiddenValues = inject(OcultarPicklistValueService);
  private readonly picklists = inject(PicklistsService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  private readonly wizard = inject(ActivityWizardService);
  private readonly dates = inject(DateUtilsService);

  private readonly showError = (failure: unknown) =>
    this.notifications.showToast(reasonOrConnectionFailure(failure));
  private readonly describe = (id: string) => this.alertas.describeDraft(id);
  /** Drafts of answers that the org hasn't accepted. The keys are the IDs of the alerts. */
  private readonly unsavedAnswers = new EditDrafts<Alerta>().describedBy(this.describe);
  /**
   * Steps that failed after a visit was created from an alert, such as closing the alert. The keys are the
   * IDs of the alerts.
   */
  private readonly missingSteps = new EditDrafts<MissingSteps>().describedBy(this.describe);
  /** Alerts that will be closed as soon as the org accepts the answer that is being sent. */
  private readonly closingAlerts = signal<ReadonlySet<Alerta>>(new Set());
  /**
   * Alerts that are closed, or will be closed by an answer that is still being sent. If the org rejects the
   * answer, the alert counts as open again.
   */
  readonly doneAlerts = computed(() =>
    withSelection(this.closingAlerts(), this.alertas.getAlertasCerradas(), true),
  );

  /** Opens the dialog in which the user chooses an answer to the alert and writes a comment. */
  showModal(alerta: Alerta): Promise<void> {
    return this.runUnlessDone(alerta, async () => {
      if (!(await this.downloads.ensureComplete('picklists', 'ocultarPicklistValue'))) return;
      const result = await this.notifications.openModal(AlertaConfigModalComponent, {
        alerta: Object.assign(copyOf(alerta), this.unsavedAnswers.of(alerta.Id)),
        values: this.answersTo(alerta),
        valor: this.picklists.of(this.alertas.apiName, 'Velmo_fld_ResultadoNPS__c')(),
        save: async (answeredAlert) => {
          const isAccepted = await this.send(alerta, answeredAlert);
          if (!isAccepted) this.unsavedAnswers.update(alerta.Id, answerOf(answeredAlert));
          return isAccepted;
        },
      });
      if (result?.canceled) {
        this.unsavedAnswers.forget(alerta.Id);
        this.saving.discardRejected(this.alertas, alerta);
      }
    });
  }

  alertaRevisada(alerta: Alerta): Promise<void> {
    const answer = { Velmo_fld_seleccionarRespuesta__c: AlertAnswer.Reviewed };
    return this.runUnlessDone(alerta, () =>
      this.send(alerta, Object.assign(copyOf(alerta), answer)),
    );
  }

  /** Postpones an alert to the given day. If the day is empty, the alert is no longer postponed. */
  async posponer(alerta: Alerta, day: string): Promise<void> {
    const changes = { Velmo_fld_posponerA__c: this.dates.getDayFromSFDate(day) };
    await this.saving.update(this.alertas, alerta, changes, this.showError, {
      withUnchangedFields: true,
    });
  }

  /**
   * Plans a visit that answers the alert. If the visit was already created, only completes the steps that
   * failed, such as closing the alert.
   */
  createVisit({ alerta, pdv }: AlertRow): Promise<void> {
    return this.runUnlessDone(alerta, async () => {
      if (this.hasVisit(alerta)) await this.saveMissingSteps(alerta);
      else if (!pdv)
        await this.notifications.showAlertAceptar(
          'Fallo al crear la visita',
          'No se pueden crear visitas si no tienes asignado el PdV',
        );
      else await this.planVisit(alerta);
    });
  }

  /** Whether a visit was created from the alert, although the alert is still open in the org. */
  hasVisit({ Id }: Alerta): boolean {
    return this.missingSteps.has(Id);
  }

  /** Whether the org has rejected the user's latest change to the alert. */
  isRejected({ Id }: Alerta): boolean {
    return this.unsavedAnswers.has(Id) || !!this.alertas.find(Id)?.__local__;
  }

  private async planVisit(alerta: Alerta): Promise<void> {
    const created = await this.wizard.planFromAlert(alerta, this.wasAnsweredElsewhere(alerta));
    if (created) await this.closeAfter(alerta, created);
  }

  private async saveMissingSteps(alerta: Alerta): Promise<void> {
    const { visit, steps } = this.missingSteps.of(alerta.Id) as MissingSteps;
    const draft = this.events.describeDraft(visit.Id);
    const failedSteps = this.followUps.saveInBackground(visit.Id, steps, draft);
    await this.closeAfter(alerta, { visit, failedSteps });
  }

  /**
   * Shows the alert as done until all steps after the creation of its visit have ended. If some have failed,
   * the alert is open again, so that the user can repeat them.
   */
  private async closeAfter(alerta: Alerta, { visit, failedSteps }: CreatedVisit): Promise<void> {
    this.setClosing(alerta, true);
    const steps = await failedSteps;
    this.setClosing(alerta, false);
    if (steps.length && alerta.Velmo_fld_alertaActiva__c)
      this.missingSteps.update(alerta.Id, { visit, steps });
    else this.missingSteps.forget(alerta.Id);
  }

  /**
   * Whether a colleague has already answered or closed the alert. Returns false if the org doesn't respond
   * within 3 s. That is safe, because the org is asked again before the answer is sent.
   */
  private wasAnsweredElsewhere(alerta: Alerta): Promise<boolean> {
    return withTimeout(this.alertClosing.wasAnsweredElsewhere(alerta), 3000).catch(() => false);
  }

  /**
   * Runs a task for an alert, such as sending its answer. Does nothing if the alert is already done, or if
   * another task for it is still running. Double taps are therefore ignored.
   */
  private async runUnlessDone(alerta: Alerta, task: () => Promise<unknown>): Promise<void> {
    if (!this.doneAlerts().has(alerta)) await once(alerta, task);
  }

  /** Returns the possible answers to an alert, which depend on its type. */
  private answersTo({ Velmo_fld_tipo__c: type }: Alerta): PicklistEntry[] {
    const object = this.alertas.apiName;
    const hiddenRows = this.hiddenValues
      .getHidePicklistValues('Velmo_fld_objeto__c', object)
      .filter(
        (row) =>
          row['Velmo_fld_campoMaestro__c'] === 'Velmo_fld_tipo__c' &&
          row['Velmo_fld_valorCampoMaestro__c'] === type,
      );
    const answers = this.picklists.of(object, 'Velmo_fld_seleccionarRespuesta__c', () => type);
    return withoutHidden(answers(), hiddenRows);
  }

  /**
   * Sends the user's answer to an alert. Returns true if the org has accepted it, or if a colleague has
   * already answered the alert.
   */
  private async send(alerta: Alerta, answeredAlert: Alerta): Promise<boolean> {
    this.setClosing(alerta, !staysOpen(answeredAlert));
    const isAccepted = await this.alertClosing.answer(
      alerta,
      answerOf(answeredAlert),
      this.showError,
    );
    this.setClosing(alerta, false);
    if (isAccepted) {
      this.unsavedAnswers.forget(alerta.Id);
      this.missingSteps.forget(alerta.Id);
    }
    return isAccepted;
  }

  private setClosing(alerta: Alerta, isClosing: boolean): void {
    this.closingAlerts.update((closing) => withSelection(closing, [alerta], isClosing));
  }
}
