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
import { OpenForms } from '../../../services/visits/open-forms';
import { ClosingCheckService } from '../../../services/visits/visit-closing/closing-check.service';
import {
  closingQuestion,
  type ClosingRules,
  type ClosingState,
  type Obstacle,
} from '../../../services/visits/visit-closing/closing-rules';
import {
  HeldVisitService,
  type HeldVisit,
} from '../../../services/visits/visit-closing/held-visit.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { BegunObjectivesService } from '../../../services/visits/visit-objectives/begun-objectives.service';
import { ObjectiveCommentsService } from '../../../services/visits/visit-objectives/objective-comments.service';
import { VisitObjectivesService } from '../../../services/visits/visit-objectives/visit-objectives.service';
import { CrearContactoModalComponent } from '../../accounts/crear-contacto-modal/crear-contacto-modal.component';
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
  private readonly events = inject(EventDataService);
  private readonly held = inject(HeldVisitService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly saving = inject(SavingService);
  private readonly followUps = inject(FollowUpService);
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
    if (!(await this.check.needFacts(id, state))) return false;
    if (!(await this.loading.during('Comprobando la visita', () => this.readAgain(id, state))))
      return false;
    const visit = this.edits.visit(id) ?? new Event({ Id: id });
    const mistake = this.edits.mistakes.of(id).message ?? this.forms.mistakeBefore(visit);
    if (mistake) {
      await this.notifications.showToast(mistake);
      // The forms are on the page of the visit only.
      if (!leadToWrongField()) this.screens.openVisit(visit);
      return false;
    }
    if (state === EstadoVisita.CERRADA && (await this.showBegun(visit))) return false;
    const obstacle = await this.check.obstacleTo(state, visit, rules);
    if (obstacle) {
      await this.show(obstacle, visit);
      return false;
    }
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const ask = state === EstadoVisita.NULA ? 'confirmLoss' : 'showAlert';
    const isSure = await this.notifications[ask](...closingQuestion(type, state));
    // Afterwards nobody could write in its forms any more.
    return isSure && (await this.forms.saveTyped(visit)) && this.send(visit, state, onDue);
  }

  /**
   * Takes over what colleagues have done with the visit since the sign-in. If the visit was deleted, or if the org does
   * not answer, the user is told and the answer is false.
   */
  private async readAgain(id: string, state: ClosingState): Promise<boolean> {
    const visit = this.events.getEventById(id);
    if (!visit) return true;
    const { objetivos, resultados } = this.goals;
    return (
      (await this.held.exists(id)) &&
      this.saving.attempt(texts[state][1], () =>
        Promise.all([objetivos.readOf(visit), resultados.readOf(visit)]),
      )
    );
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
    let following: Promise<unknown> = Promise.resolve();
    const isClosed = await this.loading.during(message, async () => {
      let held: HeldVisit | undefined;
      if (!(await this.saving.attempt(task, async () => (held = await this.held.read(visit.Id)))))
        return false;
      if (this.held.leaveIfEnded(visit.Id, held, state, visit.Velmo_fld_estado__c)) return false;
      // The org may have it closed like that already, where an answer was lost.
      const isHeld = held?.Velmo_fld_estado__c === state;
      const day =
        (isHeld && held?.Velmo_fld_fechaHoraCierre__c) || this.dates.formatDateStringToSendToSF();
      const changes = { Velmo_fld_estado__c: state, Velmo_fld_fechaHoraCierre__c: day };
      const isSaved = await this.edits.save(visit.Id, changes, task);
      // Not waited for here: this indicator would lie over its question.
      if (isSaved)
        following = this.followUps.save(message, [
          ...this.reportObjectives(visit, {
            Velmo_fld_estado__c: state,
            // Somebody may have moved the visit since the sign-in.
            Velmo_fld_fechaDeCreacion__c: held?.StartDateTime ?? visit.StartDateTime,
            Velmo_fld_fechaDeCierre__c: day,
          }),
          ...(state === EstadoVisita.NULA ? this.unmarkAccount(visit, onDue) : []),
        ]);
      return isSaved;
    });
    await following;
    // The point of sale may be due again.
    if (isClosed) this.bus.event.next({ eventName: 'draggablesEvent' });
    return isClosed;
  }

  private reportObjectives(visit: Event, report: Partial<Objetivo>): FollowUp[] {
    return this.goals.objetivos.of(visit).map((objective) => ({
      task: 'guardar los objetivos',
      save: (task: Task) => this.saveReport(objective, report, task),
    }));
  }

  private async saveReport(
    objective: Objetivo,
    report: Partial<Objetivo>,
    task: Task,
  ): Promise<boolean> {
    const Velmo_fld_comentarioObjetivo__c = this.comments.of(objective);
    const changes = { ...report, Velmo_fld_comentarioObjetivo__c };
    const accepted = await this.saving.update(this.goals.objetivos, objective, changes, task);
    // There is nothing to save of one that a colleague has deleted.
    const isGone = !accepted && !isAlive(objective);
    if (accepted || isGone) this.comments.forget(objective);
    return accepted || isGone;
  }

  /** A point of sale that is visited regularly is due again, unless another visit is planned there. */
  private unmarkAccount(visit: Event, onDue?: () => void): FollowUp[] {
    const account = this.accounts.getAccountById(visit.Velmo_fld_cuenta__c);
    if (!account || !this.accounts.isRecurring(account)) return [];
    const mark = { KX_fld_isRecurrencyPlanned__c: false };
    const save = async (task: Task) => {
      let isDue = false;
      const look = async () => (isDue = !(await this.held.isPlannedAgain(visit)));
      if (!(await this.saving.attempt(task, look))) return false;
      if (!isDue) return true;
      const accepted = await this.saving.update(this.accounts, account, mark, task, {
        isStep: true,
      });
      if (accepted) onDue?.();
      return accepted;
    };
    return [{ task: 'quitar la marca de visita planificada', save }];
  }
}
