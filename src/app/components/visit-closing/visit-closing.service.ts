import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../constants/codes';
import { Event } from '../../models/event';
import type { Objetivo } from '../../models/objectives';
import { AccountDataService } from '../../services/data/account-data.service';
import { ContactDataService } from '../../services/data/contact-data.service';
import { ObjetivoResultadoDataService } from '../../services/data/objetivo-resultado-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { EventsService } from '../../services/events.service';
import { FollowUpService, type FollowUp } from '../../services/follow-up.service';
import { HttpService } from '../../services/http.service';
import { LoadingService } from '../../services/loading.service';
import { NotificationsService } from '../../services/notifications.service';
import { OpenForms } from '../../services/open-forms';
import { SavingService, type Task } from '../../services/saving.service';
import { ScreensService } from '../../services/screens.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { soqlText } from '../../services/utils/soql-text';
import { ClosingCheckService } from '../../services/visit-closing/closing-check.service';
import {
  closingQuestion,
  type ClosingRules,
  type ClosingState,
  type Obstacle,
} from '../../services/visit-closing/closing-rules';
import { VisitEditsService } from '../../services/visit-edits.service';
import { BegunObjectivesService } from '../../services/visit-objectives/begun-objectives.service';
import { ObjectiveCommentsService } from '../../services/visit-objectives/objective-comments.service';
import { VisitObjectivesService } from '../../services/visit-objectives/visit-objectives.service';
import { CrearContactoModalComponent } from '../crear-contacto-modal/crear-contacto-modal.component';
import { leadToWrongField } from './wrong-field';

/** What the user reads while a visit is saved, and what could not be done. */
const texts: Record<ClosingState, [message: string, task: string]> = {
  [EstadoVisita.CERRADA]: ['Finalizando visita', 'finalizar la visita'],
  [EstadoVisita.NULA]: ['Anulando visita', 'anular la visita'],
};

/** Finishes or annuls a visit, if the rules of the screen that asks allow it and the user is sure. */
@Injectable({ providedIn: 'root' })
export class VisitClosingService {
  private readonly check = inject(ClosingCheckService);
  private readonly edits = inject(VisitEditsService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly begun = inject(BegunObjectivesService);
  private readonly comments = inject(ObjectiveCommentsService);
  private readonly contacts = inject(ContactDataService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly saving = inject(SavingService);
  private readonly followUps = inject(FollowUpService);
  private readonly http = inject(HttpService);
  private readonly forms = inject(OpenForms);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly screens = inject(ScreensService);
  private readonly dates = inject(DateUtilsService);
  private readonly bus = inject(EventsService);

  /** Tells whether the org has it closed, and by `onDue` that its point of sale is due again for the org. */
  async close(
    id: string,
    state: ClosingState,
    rules: ClosingRules,
    onDue?: () => void,
  ): Promise<boolean> {
    const visit = this.edits.visit(id) ?? new Event({ Id: id });
    const mistake = this.edits.mistakes.of(id).message ?? this.forms.mistakeBefore(visit);
    if (mistake) {
      await this.notifications.showToast(mistake);
      // The forms are on the page of the visit only.
      if (!leadToWrongField()) this.screens.openVisit(visit);
      return false;
    }
    const obstacle = await this.check.obstacleTo(state, visit, rules);
    if (obstacle) {
      await this.show(obstacle, visit);
      return false;
    }
    if (state === EstadoVisita.CERRADA && (await this.showBegun(visit))) return false;
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const isSure = await this.notifications.showAlert(...closingQuestion(type, state));
    // Afterwards nobody could write in its forms any more.
    return isSure && (await this.forms.saveTyped(visit)) && this.send(visit, state, onDue);
  }

  /** Results and objectives that were begun would end with the visit: the user sends them first, or gives them up. */
  private async showBegun(eventSF: Event): Promise<boolean> {
    const objetivo = this.objectives.withBegunResult(eventSF);
    if (!objetivo && !this.begun.codesFor(eventSF).length) return false;
    const what = objetivo
      ? 'un resultado sin guardar: guárdelo o cancélelo'
      : 'un objetivo sin guardar: guárdelo o desmárquelo';
    await this.notifications.showToast(`Hay ${what} antes de finalizar la actividad`);
    this.bus.event.next({
      eventName: 'clickMenuObjetivos',
      eventSF,
      objetivo,
      showPanelResultado: !!objetivo,
    });
    return true;
  }

  private async show({ shownAs, title, message, next }: Obstacle, visit: Event): Promise<void> {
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
    const today = this.dates.formatDateStringToSendToSF();
    const changes = { Velmo_fld_estado__c: state, Velmo_fld_fechaHoraCierre__c: today };
    let following: Promise<unknown> = Promise.resolve();
    const isClosed = await this.loading.during(message, async () => {
      const isSaved = await this.edits.save(visit.Id, changes, task);
      // Not waited for here: this indicator would lie over its question.
      if (isSaved)
        following = this.followUps.save(message, [
          ...(await this.reportObjectives(visit, state, today)),
          ...(state === EstadoVisita.NULA ? this.unmarkAccount(visit, onDue) : []),
        ]);
      return isSaved;
    });
    await following;
    // The point of sale may be due again.
    if (isClosed) this.bus.event.next({ eventName: 'draggablesEvent' });
    return isClosed;
  }

  private async reportObjectives(
    visit: Event,
    state: ClosingState,
    today: string,
  ): Promise<FollowUp[]> {
    const objectives = this.goals.objetivos.of(visit);
    if (!objectives.length) return [];
    const report: Partial<Objetivo> = {
      Velmo_fld_estado__c: state,
      Velmo_fld_fechaDeCreacion__c: await this.startOf(visit),
      Velmo_fld_fechaDeCierre__c: today,
    };
    return objectives.map((objective) => ({
      name: 'los objetivos',
      save: (task: Task) => this.saveReport(objective, report, task),
    }));
  }

  /** Somebody may have moved the visit since the sign-in. */
  private async startOf({ Id, StartDateTime }: Event): Promise<string> {
    const [held] = await this.http
      .getAll<{ StartDateTime: string }>(
        `SELECT StartDateTime FROM Event WHERE Id = ${soqlText(Id)}`,
      )
      .catch(() => []);
    return held?.StartDateTime ?? StartDateTime;
  }

  private async saveReport(
    objective: Objetivo,
    report: Partial<Objetivo>,
    task: Task,
  ): Promise<boolean> {
    const Velmo_fld_comentarioObjetivo__c = this.comments.of(objective);
    const changes = { ...report, Velmo_fld_comentarioObjetivo__c };
    const accepted = await this.saving.update(this.goals.objetivos, objective, changes, task);
    if (accepted) this.comments.forget(objective);
    return accepted;
  }

  /** A point of sale that is visited regularly has no visit planned any more. */
  private unmarkAccount({ Velmo_fld_cuenta__c }: Event, onDue?: () => void): FollowUp[] {
    const account = this.accounts.getAccountById(Velmo_fld_cuenta__c);
    if (!account || !this.accounts.isRecurring(account)) return [];
    const mark = { KX_fld_isRecurrencyPlanned__c: false };
    const save = async (task: Task) => {
      const accepted = await this.saving.update(this.accounts, account, mark, task, {
        isStep: true,
      });
      if (accepted) onDue?.();
      return accepted;
    };
    return [{ name: 'la marca de visita planificada', save }];
  }
}
