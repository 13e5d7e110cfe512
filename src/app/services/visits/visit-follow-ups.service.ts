import { inject, Injectable } from '@angular/core';
import { developerNames } from '../../constants/codes';
import {
  AlertAnswer,
  answerOf,
  canSetAnswer,
  type AlertChoice,
  type Alerta,
} from '../../models/alert';
import type { Event } from '../../models/event';
import type { Objetivo } from '../../models/objectives';
import { AccountDataService } from '../data/account-data.service';
import { EventDataService } from '../data/event-data.service';
import { ObjetivoStore } from '../data/goal-stores';
import { AlertasDataService, isReminder } from '../data/alertas-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import type { FollowUp } from '../saving/follow-up.service';
import { RecordUpdateService } from '../saving/record-update.service';
import { SavingService, type Task } from '../saving/saving.service';
import { isPlanned } from '../utils/visit-types';
import { AlertClosingService } from './alert-closing.service';
import type { PlanningScreen } from './planning-screens';
import { VisitObjectivesService } from './visit-objectives/visit-objectives.service';

const visits = developerNames.event;

/**
 * Lists the steps that are necessary after a visit was created: save its objectives, close the alerts that it
 * deals with, and mark the recurring visit to the point of sale as planned.
 */
@Injectable({ providedIn: 'root' })
export class VisitFollowUpsService {
  private readonly accounts = inject(AccountDataService);
  private readonly events = inject(EventDataService);
  private readonly alertClosing = inject(AlertClosingService);
  private readonly alertas = inject(AlertasDataService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly objetivos = inject(ObjetivoStore);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly saving = inject(SavingService);
  private readonly updates = inject(RecordUpdateService);

  /**
   * Returns the steps that mark the recurring visit to the point of sale as planned, create the objectives
   * whose codes are in `objectives`, and close the selected alerts. An alert can name an objective too.
   *
   * Also shows the new objectives, the closed alerts and the planned visit on the tablet at once. If a step
   * fails, its `undo` reopens the alert or removes the mark.
   */
  prepare(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
    screen: PlanningScreen,
  ): FollowUp[] {
    const selectedAlerts = alerts
      .filter(({ seleccionada }) => seleccionada)
      .map(({ alerta }) => alerta);
    const codes = [...objectives, ...selectedAlerts.map((alerta) => alerta.Velmo_fld_objetivo__c)];
    // A visit can't have the same objective twice, even if several alerts name it.
    const newObjectives = new Map(
      [...new Set(codes)]
        .filter(Boolean)
        .map((code) => [
          code,
          this.createObjective(visit, code, selectedAlerts, objectives.includes(code)),
        ]),
    );
    // Show the objectives at once. The user may finish or annul the visit before the org has accepted them.
    for (const objective of newObjectives.values()) this.objetivos.noteCreated(objective);
    return [
      ...this.markAccount(visit, screen),
      ...objectives.map((code) => ({
        task: 'guardar los objetivos',
        save: (task: Task) => this.saveObjective(visit, newObjectives.get(code)!, task),
      })),
      ...selectedAlerts.map((alerta) =>
        this.closeAlert(visit, alerta, screen, newObjectives.get(alerta.Velmo_fld_objetivo__c)),
      ),
    ];
  }

  /**
   * Whether the visit can still get objectives. Steps that have failed can be repeated later, for example after
   * an expired session. Somebody may have closed or deleted the visit in the meantime.
   */
  private isStillPlanned({ Id }: Event): boolean {
    const visit = this.events.findAlive(Id);
    return !!visit && isPlanned(visit);
  }

  private async saveObjective(visit: Event, objective: Objetivo, task: Task): Promise<boolean> {
    return !this.isStillPlanned(visit) || this.objectives.save(objective, task);
  }

  /**
   * Returns the step that marks the recurring visit to the point of sale as planned, so that the agenda no
   * longer suggests it. After a virtual visit was created, the step withdraws the point of sale's permission
   * for virtual visits instead.
   */
  private markAccount(visit: Event, { marksOutletAsPlanned }: PlanningScreen): FollowUp[] {
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const account = this.accounts.getAccountById(visit.Velmo_fld_cuenta__c);
    // Visits of promoters don't replace the recurring visit of a sales manager.
    if (!account || type === visits.Velmo_rt_visitaPromotorBH) return [];
    const isVirtual = type === visits.Velmo_rt_visitaTelematica;
    const mark = isVirtual
      ? { Velmo_fld_habilitadoParaTelematicas__c: false }
      : marksOutletAsPlanned &&
        this.accounts.isRecurring(account) && { KX_fld_isRecurrencyPlanned__c: true };
    if (!mark) return [];
    const save = async (task: Task) =>
      !this.isStillPlanned(visit) ||
      this.saving.update(this.accounts, account, mark, task, { withUnchangedFields: true });
    const undo = this.accounts.anticipate(account, mark);
    return [
      {
        task: isVirtual
          ? 'quitar el permiso de visita virtual'
          : 'poner la marca de visita planificada',
        save,
        // Keep the mark if the org has it, because another visit to the account was planned meanwhile.
        undo: () => {
          if (!this.updates.isAccepted(account, mark)) undo();
        },
      },
    ];
  }

  /**
   * Creates an objective of the new visit. Its comment contains the texts of all selected reminders that name
   * this objective.
   */
  private createObjective(
    visit: Event,
    code: string,
    alerts: Alerta[],
    isChosenByUser: boolean,
  ): Objetivo {
    const reminders = alerts.filter(
      (alerta) => alerta.Velmo_fld_objetivo__c === code && isReminder(alerta),
    );
    return this.objectives.create(visit, code, {
      Velmo_fld_comentarioObjetivo__c: reminders
        .map(({ Velmo_fld_descripcionAlerta__c }) => Velmo_fld_descripcionAlerta__c)
        .join('\n'),
      ...(!isChosenByUser && {
        Velmo_fld_tipoDeVisita__c: visits.Velmo_rt_visitaPdv,
        Velmo_fld_frente__c: this.objectives.outletFrontOf(visit),
      }),
    });
  }

  /**
   * Returns the step that closes an alert. If the alert names an objective, the step first adds this
   * objective to the visit.
   */
  private closeAlert(
    visit: Event,
    alerta: Alerta,
    screen: PlanningScreen,
    objective?: Objetivo,
  ): FollowUp {
    const changes: Partial<Alerta> = {
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_alertaActiva__c: false,
      ...answerBy(alerta, screen),
    };
    return {
      // In the list of alerts, an alert stays open until the org has accepted the answer, because the list
      // itself shows that the alert is being answered.
      undo: screen.answersAlert
        ? undefined
        : this.alertas.anticipate(alerta, { Velmo_fld_alertaActiva__c: false }),
      task: 'cerrar las alertas',
      save: async (task) =>
        (!objective || (await this.saveObjective(visit, objective, task))) &&
        this.alertClosing.answer(alerta, changes, task),
    };
  }
}

/** Returns the answer with which an alert is closed after the user has planned a visit because of it. */
function answerBy(alerta: Alerta, { answersAlert }: PlanningScreen): Partial<Alerta> {
  const visitedAnswer = { Velmo_fld_seleccionarRespuesta__c: AlertAnswer.Visited };
  if (answersAlert) return answerOf({ ...alerta, ...visitedAnswer });
  if (!isReminder(alerta)) return { Velmo_fld_seleccionarRespuesta__c: '' };
  return canSetAnswer(alerta) ? visitedAnswer : {};
}
