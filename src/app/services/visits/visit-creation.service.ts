import { inject, Injectable } from '@angular/core';
import { EstadoVisita, type EventType } from '../../constants/codes';
import type { AlertChoice } from '../../models/alert';
import { Event } from '../../models/event';
import { EventDataService, takesPlace } from '../data/event-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { FollowUpService, type FollowUp } from '../saving/follow-up.service';
import { SavingService, type Task } from '../saving/saving.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { WebviewService } from '../screen/webview.service';
import { DateUtilsService } from '../utils/date-utils.service';
import { reasonOf } from '../utils/messages';
import { withTimeout } from '../utils/with-timeout';
import { planningScreens, type PlanningScreen } from './planning-screens';
import { OrgVisitService } from './visit-closing/org-visit.service';
import { VisitFollowUpsService } from './visit-follow-ups.service';

/** Time after which a visit is not created if the org has not confirmed that it is due, in milliseconds. */
const longestCheck = 5000;

/** Fields of a new visit that are always sent to the org, even if they are empty. */
const alwaysSentFields: (keyof Event)[] = [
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
/** Fields of a new visit that are sent to the org only if they have a value. */
const optionalFields = Event.fieldNames.filter(
  (name) => name !== 'Id' && name !== 'ActivityDate' && !alwaysSentFields.includes(name),
);

/**
 * Visits that the org may not have created yet. The key says where a visit comes from, such as a card of the
 * agenda. The visits of a weekly route stay here until the org has created all of them.
 */
class VisitDrafts extends NewRecordDrafts<Event> {
  forget(visits: Event[]): void {
    const ids = visits.map(({ Velmo_fld_idVelmo__c }) => Velmo_fld_idVelmo__c);
    for (const [origin, { Velmo_fld_idVelmo__c }] of this.records)
      if (ids.includes(Velmo_fld_idVelmo__c)) this.end(origin);
  }
}

/** Visit that the org has created. */
export interface CreatedVisit {
  visit: Event;
  /**
   * Steps that have failed, such as saving its objectives. Resolves when all steps have ended. They run in the
   * background.
   */
  failedSteps: Promise<FollowUp[]>;
}

/**
 * Creates visits for all screens on which users plan them. Then saves related changes, such as the objectives
 * of the visit; see `VisitFollowUpsService`.
 */
@Injectable({ providedIn: 'root' })
export class VisitCreationService {
  private readonly events = inject(EventDataService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly users = inject(UserDataService);
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);
  private readonly followUps = inject(FollowUpService);
  private readonly visitFollowUps = inject(VisitFollowUpsService);
  private readonly dates = inject(DateUtilsService);
  private readonly downloads = inject(DownloadsService);
  private readonly drafts = new VisitDrafts();
  /** New visits that the org has accepted with all their fields. */
  private readonly acceptedVisits = new WeakSet<Event>();

  /**
   * Prepares a planned visit to a point of sale or distributor, without sending it to the org. `origin` says
   * where the visit comes from, such as a card of the agenda. Calls with the same `origin` return the same
   * record, so that a retry after a lost response doesn't create the visit twice. If the visit was annulled
   * or deleted, returns a new record.
   */
  draftVisit(
    accountId: string,
    type: EventType,
    StartDateTime: string,
    EndDateTime: string,
    origin?: string,
  ): Event {
    const key = origin ?? [type, accountId, StartDateTime, EndDateTime].join();
    const getDraft = () => this.drafts.of(key, () => this.events.createEventObject());
    // Search by the ID from the tablet. If the response to the creation was lost, the draft doesn't know its ID
    // from the org, but the next sign-in downloads the visit.
    const stored = this.events.getEventByIdApp(getDraft().Velmo_fld_idVelmo__c);
    if (!origin && stored && takesPlace(stored)) return stored;
    // Start a new visit if the previous one was annulled or deleted, or if the agenda already shows it and
    // the user has dropped its card again.
    if (stored || this.acceptedVisits.has(getDraft())) this.drafts.end(key);
    const visit = getDraft();
    const recordType = this.recordTypes.getRecordTypeByDeveloperName(type, this.events.apiName);
    return Object.assign(visit, {
      RecordTypeId: recordType?.Id ?? '',
      Subject: recordType?.Name ?? '',
      StartDateTime,
      EndDateTime,
      Velmo_fld_estado__c: EstadoVisita.PLANIFICADA,
      OwnerId: this.users.userId,
      Velmo_fld_cuenta__c: accountId,
      Velmo_fld_distribuidor__c: accountId,
    });
  }

  /**
   * Creates a visit and its objectives, whose codes are in `objectives`, and closes the selected alerts.
   * Tells the user the result. If the visit can't be created, saves nothing else and returns undefined.
   */
  async create(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
    screen: PlanningScreen,
  ): Promise<CreatedVisit | undefined> {
    const created = await this.createWithFollowUps(visit, alerts, objectives, screen);
    if (created) void this.notifications.showToast('Visita creada correctamente');
    return created;
  }

  /**
   * Whether the visit that a card of the agenda suggests can still be created. Asks the org, because somebody
   * may have planned it since the sign-in. `isDue` asks the org whether the visit is still due. If the visit
   * can't be created, tells the user why.
   */
  canCreateFromCard(visit: Event, isDue: () => Promise<boolean>): Promise<boolean> {
    return this.whileCreating('Creando visita', async () => {
      let errorMessage = '';
      const checkOrg = async () => {
        const [isStillDue, planned] = await Promise.all([
          isDue(),
          this.orgVisits.findDuplicate(visit),
        ]);
        if (planned)
          errorMessage = `Esta visita ya está planificada para el ${this.timeOf(planned)}. No se ha creado otra. La verá en la agenda cuando vuelva a iniciar sesión.`;
        else if (!isStillDue) errorMessage = 'Esta visita ya no está pendiente. No se ha creado.';
      };
      const showError = (failure: unknown) => this.showCreationError(failure);
      if (!(await this.saving.attempt(showError, () => withTimeout(checkOrg(), longestCheck))))
        return false;
      // Don't wait until the user closes the message. The loading indicator covers it until this function has
      // returned.
      if (errorMessage) void this.notifications.showAlertAceptar('Aviso', errorMessage);
      return !errorMessage;
    });
  }

  /**
   * Creates the visit that a card of the agenda suggests, and closes the selected alerts. Shows no message
   * about the success, because the agenda does so itself.
   */
  async createFromCard(visit: Event, alerts: AlertChoice[]): Promise<boolean> {
    const created = await this.createWithFollowUps(visit, alerts, [], planningScreens.agenda);
    if (created) this.drafts.forget([visit]);
    return !!created;
  }

  /**
   * Creates visits that have neither objectives nor alerts, one after the other, until one fails. A second
   * call with the same visits creates only the missing ones. Shows no message about the success, because the
   * screens do so themselves.
   */
  createPlain(visits: Event[], message = 'Creando visita'): Promise<boolean> {
    const missingVisits = () => visits.filter((visit) => !this.isCreated(visit));
    return this.whileCreating(message, async () => {
      const showError = (failure: unknown) =>
        this.showCreationError(failure, visits.length - missingVisits().length, visits.length);
      for (const visit of missingVisits()) if (!(await this.send(visit, showError))) return false;
      this.drafts.forget(visits);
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

  private async createWithFollowUps(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
    screen: PlanningScreen,
  ): Promise<CreatedVisit | undefined> {
    // These downloads are needed to mark the recurring visit to the point of sale as planned, and to copy the
    // front from the segmentation to the objectives.
    if (
      visit.Velmo_fld_cuenta__c &&
      !(await this.loading.during('', () =>
        this.downloads.ensureComplete('accounts', 'segmentacion'),
      ))
    )
      return undefined;
    if (screen.answersAlert)
      visit.Velmo_fld_visitaCritica__c = !!alerts[0].alerta.Velmo_fld_visitaCritica__c;
    const isCreated = await this.whileCreating('Creando visita', () =>
      this.send(visit, (failure) => this.showCreationError(failure), screen),
    );
    if (!isCreated) return undefined;
    const failedSteps = this.followUps.saveInBackground(
      visit.Id,
      this.visitFollowUps.prepare(visit, alerts, objectives, screen),
      this.events.describeDraft(visit.Id),
    );
    return { visit, failedSteps };
  }

  /** Sends a visit without its `ActivityDate`, which the org sets itself. */
  private async send(
    visit: Event,
    task: Task,
    { answersAlert }: Partial<PlanningScreen> = {},
  ): Promise<boolean> {
    const isSent = (name: keyof Event) =>
      visit[name] || (answersAlert && name === 'Velmo_fld_visitaCritica__c');
    const fields = [...alwaysSentFields, ...optionalFields.filter(isSent)];
    const isCreated = await this.saving.create(this.events, visit, task, fields);
    if (!isCreated) return false;
    this.acceptedVisits.add(visit);
    visit.ActivityDate = this.dates.getDayFromSFDate(visit.StartDateTime);
    return true;
  }

  /** Tells the user that the visit could not be created. Doesn't wait until they close the message. */
  private showCreationError(failure: unknown, createdCount = 0, total = 1): void {
    const lines = [
      'Algo ha salido mal cuando se intentaba crear la visita',
      createdCount && `Visitas creadas: ${createdCount} de ${total}.`,
      reasonOf(failure),
      createdCount &&
        'Si vuelve a agendar la ruta para la misma semana, se crearán solo las que faltan.',
    ];
    void this.notifications.showAlertAceptar('Aviso', lines.filter(Boolean).join('\n'));
  }

  private timeOf({ StartDateTime }: Pick<Event, 'StartDateTime'>): string {
    const day = this.dates.formatDateToTables(StartDateTime);
    return `${day} a las ${this.dates.getHourFromSFDate(StartDateTime)}`;
  }

  /**
   * Whether the org has accepted the visit with all its fields. Only then is the visit in the in-memory
   * store. An ID from the org isn't enough: after a lost response, the org can have the visit without the
   * user's latest changes.
   */
  private isCreated({ Id }: Event): boolean {
    return !!this.events.getEventById(Id);
  }
}
