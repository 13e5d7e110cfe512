import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../../constants/codes';
import { Event } from '../../../models/event';
import type { Objetivo } from '../../../models/objectives';
import { AccountDownloadService } from '../../../services/accounts/account-download.service';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ContactDataService } from '../../../services/data/contact-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { FollowUpService, type FollowUp } from '../../../services/saving/follow-up.service';
import { SavingService, type Task } from '../../../services/saving/saving.service';
import { EventsService } from '../../../services/screen/events.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { PagesService } from '../../../services/screen/pages.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { Stores } from '../../../services/screen/stores';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { reasonOf } from '../../../services/utils/messages';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import { VisitFormRegistry } from '../../../services/visits/visit-form-registry';
import { ClosingCheckService } from '../../../services/visits/visit-closing/closing-check.service';
import {
  closingQuestion,
  type ClosingRules,
  type ClosingState,
  type Obstacle,
} from '../../../services/visits/visit-closing/closing-rules';
import { OrgVisitService } from '../../../services/visits/visit-closing/org-visit.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { ObjectiveDraftsService } from '../../../services/visits/visit-objectives/objective-drafts.service';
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
  private readonly accountDownload = inject(AccountDownloadService);
  private readonly objectiveDrafts = inject(ObjectiveDraftsService);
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
  private readonly pages = inject(PagesService);
  private readonly screens = inject(ScreensService);
  private readonly stores = inject(Stores);
  private readonly dates = inject(DateUtilsService);
  private readonly bus = inject(EventsService);

  /**
   * Closes a visit, and returns whether the org has accepted that. Later calls `onDue` if the point of sale is
   * due for a visit again.
   */
  async close(
    id: string,
    state: ClosingState,
    rules: ClosingRules,
    onDue?: () => void,
  ): Promise<boolean> {
    if (!(await this.check.downloadMissingData(id, state))) return false;
    if (
      !(await this.loading.whileChecking('Comprobando la visita', () =>
        this.refreshVisit(id, state),
      ))
    )
      return false;
    const visit = this.edits.visit(id) ?? new Event({ Id: id });
    if (state === EstadoVisita.CERRADA && (await this.showUnsavedWork(visit))) return false;
    if (!this.check.isOnWeekend(visit)) this.refreshDueAccounts();
    const obstacle = await this.check.findObstacle(state, visit, rules);
    // The user can leave the page if the org takes long to answer.
    if (this.pages.hasLeftPage) return false;
    if (obstacle) {
      await this.showObstacle(obstacle, visit);
      return false;
    }
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const question = closingQuestion(type, state);
    const isConfirmed = await (state === EstadoVisita.NULA
      ? this.notifications.confirmLoss(...question)
      : this.notifications.showAlert(...question));
    return (
      isConfirmed && (await this.saveUnsavedInput(visit, state)) && this.send(id, state, onDue)
    );
  }

  /**
   * Downloads the changes that colleagues have made to the visit since the sign-in, and its account if it is not on
   * the tablet. If the visit can't be closed any more or the org doesn't respond, tells the user and returns false.
   */
  private async refreshVisit(id: string, state: ClosingState): Promise<boolean> {
    const visit = this.events.getEventById(id);
    if (!visit) return true;
    const [, task] = texts[state];
    const { objetivos, resultados } = this.goals;
    const refresh = Promise.all([
      ...[objetivos, resultados].map((goals) => goals.refreshForVisit(visit)),
      this.accountDownload.downloadMissing([visit.Velmo_fld_cuenta__c]),
    ]);
    // If the visit has ended, the user is only told that.
    refresh.catch(() => undefined);
    return !!(await this.orgVisits.findOpen(id, task)) && this.saving.attempt(task, () => refresh);
  }

  /**
   * Saves what the user has typed about the visit, because nobody can change a closed visit. A visit can only
   * be finished if everything is saved. Before a visit is annulled, the user is asked whether the rest can be
   * discarded.
   */
  private async saveUnsavedInput(visit: Event, state: ClosingState): Promise<boolean> {
    if (state === EstadoVisita.CERRADA) return this.forms.saveUnsavedInput(visit, state);
    const reasons = [this.forms.findValidationError(visit), this.findUnsavedWork(visit)?.message];
    const isSaved = await this.loading.during('Guardando datos...', () =>
      this.forms.saveUnsavedInput(visit, state, (failure) => reasons.push(reasonOf(failure))),
    );
    if (isSaved && !reasons.some(Boolean)) return true;
    const explanation =
      'No se ha podido guardar todo lo que ha escrito en esta actividad. Si la anula, se perderá.';
    return this.notifications.confirmLoss(
      'Anular',
      [explanation, ...new Set(reasons)].filter(Boolean).join('\n'),
      'Anular',
      'Volver',
    );
  }

  /**
   * Shows the user the first input that has to be corrected, saved or discarded before the visit is finished.
   * Returns false if there is none.
   */
  private async showUnsavedWork(eventSF: Event): Promise<boolean> {
    const inputError = this.forms.findValidationError(eventSF);
    if (inputError) {
      await this.notifications.showToast(inputError);
      // If the field with the error isn't on the current page, open the visit's page, which has all forms.
      if (!focusFirstError()) this.screens.openVisit(eventSF);
      return true;
    }
    const unsavedWork = this.findUnsavedWork(eventSF);
    if (!unsavedWork) return false;
    const { message, objetivo } = unsavedWork;
    const advice = objetivo ? 'guárdelo o cancélelo' : 'guárdelo o desmárquelo';
    await this.notifications.showToast(`${message}: ${advice} antes de finalizar la actividad`);
    this.bus.event.next({
      eventName: 'clickMenuObjetivos',
      eventSF,
      objetivo,
      showPanelResultado: !!objetivo,
    });
    return true;
  }

  /**
   * Returns the first new result or objective that the user has not saved. For a result, also returns its
   * objective.
   */
  private findUnsavedWork(visit: Event): { message: string; objetivo?: Objetivo } | undefined {
    const objetivo = this.objectives.findWithResultDraft(visit);
    if (objetivo) return { message: 'Hay un resultado sin guardar', objetivo };
    return this.objectiveDrafts.codesFor(visit).length
      ? { message: 'Hay un objetivo sin guardar' }
      : undefined;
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

  private async send(id: string, state: ClosingState, onDue?: () => void): Promise<boolean> {
    const [message, task] = texts[state];
    const visit = this.events.getEventById(id)!;
    const day = this.dates.formatDateStringToSendToSF();
    let orgVisit: Event | undefined;
    const isClosed = await this.loading.during(message, async () => {
      orgVisit = await this.orgVisits.findOpen(id, task);
      if (!orgVisit) return false;
      const changes = { Velmo_fld_estado__c: state, Velmo_fld_fechaHoraCierre__c: day };
      return state === EstadoVisita.CERRADA
        ? this.edits.saveWithTexts(visit, changes, task)
        : this.saving.update(this.events, visit, changes, task);
    });
    if (!isClosed) return false;
    // Discard what could not be saved, because no page shows it any more. If the visit was annulled, the user
    // has agreed to that.
    this.stores.forgetRecord(id);
    const steps = this.closeObjectives(visit, {
      Velmo_fld_estado__c: state,
      // Use the start of the visit from the org, because a colleague may have moved the visit since the
      // sign-in.
      Velmo_fld_fechaDeCreacion__c: orgVisit!.StartDateTime,
      Velmo_fld_fechaDeCierre__c: day,
    });
    if (state === EstadoVisita.NULA) steps.push(...this.unmarkAccount(visit, onDue));
    const draft = this.events.describeDraft(visit.Id);
    void this.followUps.saveInBackground(visit.Id, steps, draft);
    this.refreshDueAccounts();
    return true;
  }

  /** Refreshes the agenda's list of points of sale that are due for a visit. */
  private refreshDueAccounts(): void {
    this.bus.event.next({ eventName: 'draggablesEvent' });
  }

  private closeObjectives(visit: Event, closingValues: Partial<Objetivo>): FollowUp[] {
    const { objetivos } = this.goals;
    return objetivos.of(visit).map((objective) => ({
      task: 'guardar los objetivos',
      // An objective that a colleague has deleted needs no update.
      save: async (task: Task) =>
        (await this.saving.update(objetivos, objective, closingValues, task)) ||
        !objetivos.findAlive(objective.Id),
    }));
  }

  /**
   * Returns a task that marks a regularly visited point of sale as due for a visit again. The task changes
   * nothing if another visit is planned there. For other points of sale, and for visits of promoters, there is no
   * such task.
   */
  private unmarkAccount(visit: Event, onDue?: () => void): FollowUp[] {
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const account = this.accounts.getAccountById(visit.Velmo_fld_cuenta__c);
    if (!account || type === 'Velmo_rt_visitaPromotorBH' || !this.accounts.isRecurring(account))
      return [];
    const mark = { KX_fld_isRecurrencyPlanned__c: false };
    const save = async (task: Task) => {
      let isChecked = false;
      let isDue = false;
      // `SavingService` calls this function after earlier saves of the account have ended. If the user plans
      // a visit during the check, the mark "visit planned" is saved afterwards, so it isn't lost.
      const markIfDue = async () => {
        isChecked = await this.saving.attempt(
          task,
          async () => (isDue = !(await this.orgVisits.isRecurringVisitPlanned(visit))),
        );
        return isDue ? mark : {};
      };
      const accepted = await this.saving.update(this.accounts, account, markIfDue, task, {
        withUnchangedFields: true,
      });
      if (accepted && isDue) onDue?.();
      return accepted && isChecked;
    };
    return [{ task: 'quitar la marca de visita planificada', save }];
  }
}
