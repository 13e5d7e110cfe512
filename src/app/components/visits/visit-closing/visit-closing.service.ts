import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../../constants/codes';
import { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ContactDataService } from '../../../services/data/contact-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { isAlive } from '../../../services/data/record-store';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { FollowUpService, type FollowUp } from '../../../services/saving/follow-up.service';
import { SavingService, type Task } from '../../../services/saving/saving.service';
import { EventsService } from '../../../services/screen/events.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import { VisitFormRegistry } from '../../../services/visits/visit-form-registry';
import { ClosingCheckService } from '../../../services/visits/visit-closing/closing-check.service';
import {
  closingQuestion,
  type ClosingRules,
  type ClosingState,
  type Obstacle,
} from '../../../services/visits/visit-closing/closing-rules';
import {
  OrgVisitService,
  type OrgVisit,
} from '../../../services/visits/visit-closing/org-visit.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { ObjectiveDraftsService } from '../../../services/visits/visit-objectives/objective-drafts.service';
import { ObjectiveCommentsService } from '../../../services/visits/visit-objectives/objective-comments.service';
import { VisitObjectivesService } from '../../../services/visits/visit-objectives/visit-objectives.service';
import { CrearContactoModalComponent } from '../../accounts/crear-contacto-modal/crear-contacto-modal.component';
import { focusFirstError } from './focus-first-error';

/**
 * Texts for finishing and annulling a visit: the text of the loading indicator, and the name of the task in
 * error messages.
 */
const texts: Record<ClosingState, [message: string, task: string]> = {
  [EstadoVisita.CERRADA]: ['Finalizando visita', 'finalizar la visita'],
  [EstadoVisita.NULA]: ['Anulando visita', 'anular la visita'],
};

/** Finishes or annuls a visit, if the rules of the current page allow it and the user confirms. */
@Injectable({ providedIn: 'root' })
export class VisitClosingService {
  private readonly check = inject(ClosingCheckService);
  private readonly edits = inject(VisitEditsService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly objectiveDrafts = inject(ObjectiveDraftsService);
  private readonly comments = inject(ObjectiveCommentsService);
  private readonly contacts = inject(ContactDataService);
  private readonly events = inject(EventDataService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly saving = inject(SavingService);
  private readonly followUps = inject(FollowUpService);
  private readonly forms = inject(VisitFormRegistry);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly screens = inject(ScreensService);
  private readonly dates = inject(DateUtilsService);
  private readonly bus = inject(EventsService);

  /**
   * Closes a visit, and returns whether the org has accepted that. Calls `onDue` if the point of sale is due
   * for a visit again.
   */
  async close(
    id: string,
    state: ClosingState,
    rules: ClosingRules,
    onDue?: () => void,
  ): Promise<boolean> {
    if (!(await this.check.downloadMissingData(id, state))) return false;
    if (!(await this.loading.during('Comprobando la visita', () => this.refreshVisit(id, state))))
      return false;
    const visit = this.edits.visit(id) ?? new Event({ Id: id });
    const inputError =
      this.edits.inputErrors.of(id).message ?? this.forms.findValidationError(visit);
    if (inputError) {
      await this.notifications.showToast(inputError);
      // If the field with the error isn't on the current page, open the visit's page, which has all forms.
      if (!focusFirstError()) this.screens.openVisit(visit);
      return false;
    }
    if (state === EstadoVisita.CERRADA && (await this.showUnsavedWork(visit))) return false;
    if (!this.check.isOnWeekend(visit)) this.bus.event.next({ eventName: 'draggablesEvent' });
    const obstacle = await this.check.findObstacle(state, visit, rules);
    if (obstacle) {
      await this.showObstacle(obstacle, visit);
      return false;
    }
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const confirmMethod = state === EstadoVisita.NULA ? 'confirmLoss' : 'showAlert';
    const isConfirmed = await this.notifications[confirmMethod](...closingQuestion(type, state));
    // Save the forms about the visit first, such as its checklist, because they are read-only once the visit
    // is closed.
    return (
      isConfirmed && (await this.forms.saveUnsavedInput(visit)) && this.send(visit, state, onDue)
    );
  }

  /**
   * Downloads the changes that colleagues have made to the visit since the sign-in. If the visit was deleted
   * or the org doesn't respond, tells the user and returns false.
   */
  private async refreshVisit(id: string, state: ClosingState): Promise<boolean> {
    const visit = this.events.getEventById(id);
    if (!visit) return true;
    const { objetivos, resultados } = this.goals;
    return (
      (await this.orgVisits.exists(id)) &&
      this.saving.attempt(texts[state][1], () =>
        Promise.all([objetivos.refreshForVisit(visit), resultados.refreshForVisit(visit)]),
      )
    );
  }

  /**
   * Opens the first unsaved result or objective, because finishing the visit would discard it. Returns false
   * if everything is saved.
   */
  private async showUnsavedWork(eventSF: Event): Promise<boolean> {
    const objetivo = this.objectives.findWithResultDraft(eventSF);
    if (!objetivo && !this.objectiveDrafts.codesFor(eventSF).length) return false;
    const unsavedWork = objetivo
      ? 'un resultado sin guardar: guárdelo o cancélelo'
      : 'un objetivo sin guardar: guárdelo o desmárquelo';
    await this.notifications.showToast(`Hay ${unsavedWork} antes de finalizar la actividad`);
    this.bus.event.next({
      eventName: 'clickMenuObjetivos',
      eventSF,
      objetivo,
      showPanelResultado: !!objetivo,
    });
    return true;
  }

  private async showObstacle(
    { shownAs, title, message, next }: Obstacle,
    visit: Event,
  ): Promise<void> {
    if (shownAs === 'toast') await this.notifications.showToast(message);
    else if (shownAs === 'question') await this.notifications.showAlert(title, message);
    else await this.notifications.showAlertAceptar(title, message);
    if (next !== 'createContact') return;
    const contacto = Object.assign(this.contacts.create(), {
      AccountId: visit.Velmo_fld_cuenta__c,
    });
    await this.notifications.openModal(CrearContactoModalComponent, { contacto });
  }

  private async send(visit: Event, state: ClosingState, onDue?: () => void): Promise<boolean> {
    const [message, task] = texts[state];
    let pendingFollowUps: Promise<unknown> = Promise.resolve();
    const isClosed = await this.loading.during(message, async () => {
      let orgVisit: OrgVisit | undefined;
      if (
        !(await this.saving.attempt(
          task,
          async () => (orgVisit = await this.orgVisits.read(visit.Id)),
        ))
      )
        return false;
      if (this.orgVisits.wasEndedElsewhere(visit.Id, orgVisit, state, visit.Velmo_fld_estado__c))
        return false;
      // The org may already have closed the visit, if the response to an earlier attempt was lost.
      const isAlreadyClosed = orgVisit?.Velmo_fld_estado__c === state;
      const day =
        (isAlreadyClosed && orgVisit?.Velmo_fld_fechaHoraCierre__c) ||
        this.dates.formatDateStringToSendToSF();
      const changes = { Velmo_fld_estado__c: state, Velmo_fld_fechaHoraCierre__c: day };
      const isSaved = await this.edits.save(visit.Id, changes, task);
      // Don't wait here until the objectives and the account are saved. If that fails, the user is asked
      // about a retry, and the loading indicator would cover the question.
      if (isSaved)
        pendingFollowUps = this.followUps.save(message, [
          ...this.closeObjectives(visit, {
            Velmo_fld_estado__c: state,
            // Use the start of the visit from the org, because a colleague may have moved the visit since the
            // sign-in.
            Velmo_fld_fechaDeCreacion__c: orgVisit?.StartDateTime ?? visit.StartDateTime,
            Velmo_fld_fechaDeCierre__c: day,
          }),
          ...(state === EstadoVisita.NULA ? this.unmarkAccount(visit, onDue) : []),
        ]);
      return isSaved;
    });
    await pendingFollowUps;
    // The event "draggablesEvent" refreshes the list of points of sale that are due for a visit.
    if (isClosed) this.bus.event.next({ eventName: 'draggablesEvent' });
    return isClosed;
  }

  private closeObjectives(visit: Event, closingValues: Partial<Objetivo>): FollowUp[] {
    return this.goals.objetivos.of(visit).map((objective) => ({
      task: 'guardar los objetivos',
      save: (task: Task) => this.closeObjective(objective, closingValues, task),
    }));
  }

  private async closeObjective(
    objective: Objetivo,
    closingValues: Partial<Objetivo>,
    task: Task,
  ): Promise<boolean> {
    const Velmo_fld_comentarioObjetivo__c = this.comments.of(objective);
    const changes = { ...closingValues, Velmo_fld_comentarioObjetivo__c };
    const accepted = await this.saving.update(this.goals.objetivos, objective, changes, task);
    // An objective that a colleague has deleted needs no update.
    const isDeleted = !accepted && !isAlive(objective);
    if (accepted || isDeleted) this.comments.forget(objective);
    return accepted || isDeleted;
  }

  /**
   * Returns a task that marks a regularly visited point of sale as due for a visit again. The task changes
   * nothing if another visit is planned there. For other points of sale, there is no such task.
   */
  private unmarkAccount(visit: Event, onDue?: () => void): FollowUp[] {
    const account = this.accounts.getAccountById(visit.Velmo_fld_cuenta__c);
    if (!account || !this.accounts.isRecurring(account)) return [];
    const mark = { KX_fld_isRecurrencyPlanned__c: false };
    const save = async (task: Task) => {
      let isDue = false;
      const checkIfDue = async () => (isDue = !(await this.orgVisits.isPlannedAgain(visit)));
      if (!(await this.saving.attempt(task, checkIfDue))) return false;
      if (!isDue) return true;
      const accepted = await this.saving.update(this.accounts, account, mark, task, {
        withUnchangedFields: true,
      });
      if (accepted) onDue?.();
      return accepted;
    };
    return [{ task: 'quitar la marca de visita planificada', save }];
  }
}
