import { inject, Injectable } from '@angular/core';
import { developerNames, EstadoVisita, type EventType } from '../../constants/codes';
import {
  AlertAnswer,
  answerOf,
  takesAnswer,
  type AlertChoice,
  type Alerta,
} from '../../models/alert';
import { Event } from '../../models/event';
import { AccountDataService } from '../data/account-data.service';
import { isReminder } from '../data/alertas-data.service';
import { EventDataService, takesPlace } from '../data/event-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { Begun } from '../saving/begun';
import { FollowUpService, type FollowUp } from '../saving/follow-up.service';
import { SavingService, type Task } from '../saving/saving.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { WebviewService } from '../screen/webview.service';
import { DateUtilsService } from '../utils/date-utils.service';
import { reasonOf } from '../utils/messages';
import { AlertClosingService } from './alert-closing.service';
import { planningScreens, type PlanningScreen } from './planning-screens';
import { HeldVisitService } from './visit-closing/held-visit.service';
import { VisitObjectivesService } from './visit-objectives/visit-objectives.service';

const visits = developerNames.event;

/** What the org is told of every visit. */
const plainFields: (keyof Event)[] = [
  'RecordTypeId',
  'StartDateTime',
  'EndDateTime',
  'Subject',
  'Velmo_fld_estado__c',
  'OwnerId',
  'Velmo_fld_cuenta__c',
  'Velmo_fld_distribuidor__c',
  'Velmo_fld_idVelmo__c',
];
/** These follow where they hold something. */
const otherFields = Event.fieldNames.filter(
  (name) => name !== 'Id' && name !== 'ActivityDate' && !plainFields.includes(name),
);

/** Visits that are not created yet, and those of a half-scheduled route, by their origin. */
class BegunVisits extends Begun<Event> {
  forget(visits: Event[]): void {
    for (const [origin, visit] of this.records) if (visits.includes(visit)) this.end(origin);
  }
}

/**
 * Saves the visits that users plan, on whatever screen. What belongs to a visit follows once the org has
 * it: its objectives, the alerts that it deals with, and the mark on its point of sale.
 */
@Injectable({ providedIn: 'root' })
export class VisitCreationService {
  private readonly events = inject(EventDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly alertClosing = inject(AlertClosingService);
  private readonly held = inject(HeldVisitService);
  private readonly objectives = inject(VisitObjectivesService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly users = inject(UserDataService);
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);
  private readonly followUps = inject(FollowUpService);
  private readonly dates = inject(DateUtilsService);
  private readonly downloads = inject(DownloadsService);
  private readonly stores = inject(Stores);
  private readonly begun = new BegunVisits();

  /**
   * A planned visit of the signed-in user to a point of sale or distributor. It is not saved yet. From the same
   * origin comes the same visit until it is created: where an answer was lost, the org may have it. An annulled or
   * deleted visit is replaced by a new one.
   */
  visitTo(
    place: string,
    type: EventType,
    StartDateTime: string,
    EndDateTime: string,
    origin = [type, place, StartDateTime, EndDateTime].join(),
  ): Event {
    // What comes with the next sign-in is no unfinished visit any more.
    const key = `${this.stores.signIns} ${origin}`;
    const begin = () => this.begun.of(key, () => this.events.createEventObject());
    const stored = this.events.getEventById(begin().Id);
    if (stored && !takesPlace(stored)) this.begun.end(key);
    const visit = begin();
    if (this.isCreated(visit)) return visit;
    const recordType = this.recordTypes.getRecordTypeByDeveloperName(type, this.events.apiName);
    return Object.assign(visit, {
      RecordTypeId: recordType?.Id ?? '',
      Subject: recordType?.Name ?? '',
      StartDateTime,
      EndDateTime,
      Velmo_fld_estado__c: EstadoVisita.PLANIFICADA,
      OwnerId: this.users.userId,
      Velmo_fld_cuenta__c: place,
      Velmo_fld_distribuidor__c: place,
    });
  }

  /**
   * Creates the visit, with objectives by their codes and with the alerts that it deals with. Tells the
   * user how it went; a refused visit leaves nothing behind.
   */
  create(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
    screen: PlanningScreen,
  ): Promise<boolean> {
    const tell = () => this.notifications.showToast('Visita creada correctamente');
    return this.createWithAll(visit, alerts, objectives, screen, tell);
  }

  /**
   * Whether a card may become this visit. A colleague, or the user on another tablet, may have planned it since the
   * sign-in, or it may not be due any more: `isDue` asks the org. If not, the user is told.
   */
  canCreateFromCard(visit: Event, isDue: () => Promise<boolean>): Promise<boolean> {
    return this.whileCreating('Creando visita', async () => {
      let obstacle = '';
      const ask = async () => {
        const [due, found] = await Promise.all([isDue(), this.held.findPlannedElsewhere(visit)]);
        // A planned visit with the same key is this one: the org's answer was lost.
        const planned = found.find(
          (one) => one.Velmo_fld_idVelmo__c !== visit.Velmo_fld_idVelmo__c,
        );
        if (planned)
          obstacle = `Esta visita ya está planificada para el ${this.timeOf(planned)}. No se ha creado otra.`;
        else if (!due) obstacle = 'Esta visita ya no está pendiente. No se ha creado.';
      };
      if (!(await this.saving.attempt((failure) => this.tellRefusal(failure), ask))) return false;
      // Not waited for: the indicator lies over it.
      if (obstacle) void this.notifications.showAlertAceptar('Aviso', obstacle);
      return !obstacle;
    });
  }

  /** As `create`, for a card that became a visit. The screen tells of the success. */
  createFromCard(visit: Event, alerts: AlertChoice[]): Promise<boolean> {
    return this.createWithAll(visit, alerts, [], planningScreens.agenda, () =>
      this.begun.forget([visit]),
    );
  }

  /**
   * Creates visits from which nothing follows, one after the other. Those before a refused one stay, and are
   * left out when the same visits are given again. The screen tells of the success.
   */
  createPlain(visits: Event[], message = 'Creando visita'): Promise<boolean> {
    const left = () => visits.filter((visit) => !this.isCreated(visit));
    return this.whileCreating(message, async () => {
      const tell = (failure: unknown) =>
        this.tellRefusal(failure, visits.length - left().length, visits.length);
      for (const visit of left()) if (!(await this.send(visit, tell))) return false;
      this.begun.forget(visits);
      return true;
    });
  }

  private async whileCreating(message: string, work: () => Promise<boolean>): Promise<boolean> {
    if (this.webview.isOnline()) return this.loading.during(message, work);
    await this.notifications.showAlertAceptar(
      'Aviso',
      'Debes tener conexión para poder crear una nueva visita.',
    );
    return false;
  }

  private async createWithAll(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
    screen: PlanningScreen,
    onCreated: () => unknown,
  ): Promise<boolean> {
    // They decide on the mark of the point of sale, and on the front of the objectives.
    if (visit.Velmo_fld_cuenta__c && !(await this.downloads.need('accounts', 'segmentacion')))
      return false;
    let following: Promise<unknown> = Promise.resolve();
    if (screen.answersAlert)
      visit.Velmo_fld_visitaCritica__c = !!alerts[0].alerta.Velmo_fld_visitaCritica__c;
    const created = await this.whileCreating('Creando visita', async () => {
      const tell = (failure: unknown) => this.tellRefusal(failure);
      if (!(await this.send(visit, tell, screen))) return false;
      // First, so that it does not cover what may go wrong afterwards.
      await onCreated();
      // Not waited for here: this indicator would lie over its question.
      following = this.followUps.save(
        'Creando visita',
        this.followUpsOf(visit, alerts, objectives, screen),
      );
      return true;
    });
    await following;
    return created;
  }

  /** The org finds the visit's day itself. */
  private async send(
    visit: Event,
    tell: Task,
    { answersAlert }: Partial<PlanningScreen> = {},
  ): Promise<boolean> {
    const isSent = (name: keyof Event) =>
      visit[name] || (answersAlert && name === 'Velmo_fld_visitaCritica__c');
    const fields = [...plainFields, ...otherFields.filter(isSent)];
    const created = await this.saving.create(this.events, visit, tell, fields);
    if (created) visit.ActivityDate = this.dates.getDayFromSFDate(visit.StartDateTime);
    return created;
  }

  /** Not waited for: the indicator lies under the message. */
  private tellRefusal(failure: unknown, created = 0, all = 1): void {
    const lines = [
      'Algo ha salido mal cuando se intentaba crear la visita',
      created && `Visitas creadas: ${created} de ${all}.`,
      reasonOf(failure),
      created &&
        'Si vuelve a agendar la ruta para la misma semana, se crearán solo las que faltan.',
    ];
    void this.notifications.showAlertAceptar('Aviso', lines.filter(Boolean).join('\n'));
  }

  private timeOf({ StartDateTime }: Pick<Event, 'StartDateTime'>): string {
    const day = this.dates.formatDateToTables(StartDateTime);
    return `${day} a las ${this.dates.getHourFromSFDate(StartDateTime)}`;
  }

  /** It may have its id, but not yet all that the user wants of it. */
  private isCreated({ Id }: Event): boolean {
    return !!this.events.getEventById(Id);
  }

  private followUpsOf(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
    screen: PlanningScreen,
  ): FollowUp[] {
    return [
      ...this.markAccount(visit, screen),
      ...objectives.map((code) => {
        const objective = this.objectives.create(visit, code);
        const save = (task: Task) => this.objectives.save(objective, task);
        return { task: 'guardar los objetivos', save };
      }),
      ...alerts
        .filter(({ seleccionada }) => seleccionada)
        .map(({ alerta }) => this.useAlert(visit, alerta, screen)),
    ];
  }

  /** Nobody needs to be reminded of a visit that is planned. */
  private markAccount(visit: Event, { marksOutletAfter }: PlanningScreen): FollowUp[] {
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const account = this.accounts.getAccountById(visit.Velmo_fld_cuenta__c);
    if (!account) return [];
    const isVirtual = type === visits.Velmo_rt_visitaTelematica;
    const mark = isVirtual
      ? { Velmo_fld_habilitadoParaTelematicas__c: false }
      : marksOutletAfter(type) &&
        this.accounts.isRecurring(account) && { KX_fld_isRecurrencyPlanned__c: true };
    if (!mark) return [];
    const save = (task: Task) =>
      this.saving.update(this.accounts, account, mark, task, { isStep: true });
    return [
      {
        task: isVirtual
          ? 'quitar el permiso de visita virtual'
          : 'poner la marca de visita planificada',
        save,
      },
    ];
  }

  /** An alert turns into an objective of the visit, if it names one, and is switched off. */
  private useAlert(visit: Event, alerta: Alerta, screen: PlanningScreen): FollowUp {
    const code = alerta.Velmo_fld_objetivo__c;
    const objective =
      code &&
      this.objectives.create(visit, code, {
        Velmo_fld_tipoDeVisita__c: visits.Velmo_rt_visitaPdv,
        Velmo_fld_frente__c: this.objectives.outletFrontOf(visit),
        Velmo_fld_comentarioObjetivo__c: isReminder(alerta)
          ? alerta.Velmo_fld_descripcionAlerta__c
          : '',
      });
    const changes: Partial<Alerta> = {
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_alertaActiva__c: false,
      ...answerBy(alerta, screen),
    };
    return {
      task: 'cerrar las alertas',
      save: async (task) =>
        (!objective || (await this.objectives.save(objective, task))) &&
        this.alertClosing.answer(alerta, changes, task),
    };
  }
}

/** What a visit answers to an alert that it deals with. */
function answerBy(alerta: Alerta, { answersAlert }: PlanningScreen): Partial<Alerta> {
  const visited = { Velmo_fld_seleccionarRespuesta__c: AlertAnswer.Visited };
  if (answersAlert) return answerOf({ ...alerta, ...visited });
  if (!isReminder(alerta)) return { Velmo_fld_seleccionarRespuesta__c: '' };
  return takesAnswer(alerta) ? visited : {};
}
