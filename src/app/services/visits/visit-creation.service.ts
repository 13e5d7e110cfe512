import { inject, Injectable } from '@angular/core';
import { EstadoVisita, type EventType } from '../../constants/codes';
import type { AlertChoice } from '../../models/alert';
import { Event } from '../../models/event';
import { EventDataService, takesPlace } from '../data/event-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { UserDataService } from '../data/user-data.service';
import { DownloadsService } from '../org/downloads.service';
import { NewRecordDrafts } from '../saving/new-record-drafts';
import { FollowUpService } from '../saving/follow-up.service';
import { SavingService, type Task } from '../saving/saving.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { WebviewService } from '../screen/webview.service';
import { DateUtilsService } from '../utils/date-utils.service';
import { reasonOf } from '../utils/messages';
import { planningScreens, type PlanningScreen } from './planning-screens';
import { OrgVisitService } from './visit-closing/org-visit.service';
import { VisitFollowUpsService } from './visit-follow-ups.service';

/** Fields that are sent for every visit. */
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
/** Fields that are sent only if they have a value. */
const optionalFields = Event.fieldNames.filter(
  (name) => name !== 'Id' && name !== 'ActivityDate' && !alwaysSentFields.includes(name),
);

/** Drafts of visits, by their origin. Visits of a route stay here until all of them are created. */
class VisitDrafts extends NewRecordDrafts<Event> {
  forget(visits: Event[]): void {
    for (const [origin, visit] of this.records) if (visits.includes(visit)) this.end(origin);
  }
}

/**
 * Creates the visits that users plan on any screen. Once the org has accepted a visit, saves what follows
 * from it; see `VisitFollowUpsService`.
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
  private readonly stores = inject(Stores);
  private readonly drafts = new VisitDrafts();

  /**
   * Returns an unsaved, planned visit of the signed-in user to a point of sale or distributor. The same
   * origin returns the same visit until it is created, because the org may already have it if the response
   * was lost. An annulled or deleted visit is replaced by a new one.
   */
  visitTo(
    accountId: string,
    type: EventType,
    StartDateTime: string,
    EndDateTime: string,
    origin = [type, accountId, StartDateTime, EndDateTime].join(),
  ): Event {
    // Drafts end with the next sign-in, because its download contains all visits that were created.
    const key = `${this.stores.signInCount} ${origin}`;
    const getDraft = () => this.drafts.of(key, () => this.events.createEventObject());
    const stored = this.events.getEventById(getDraft().Id);
    if (stored && !takesPlace(stored)) this.drafts.end(key);
    const visit = getDraft();
    if (this.isCreated(visit)) return visit;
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
   * Creates a visit with objectives, given by their codes, and the alerts that it deals with. Tells the user
   * the result. If the org rejects the visit, nothing else is saved.
   */
  create(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
    screen: PlanningScreen,
  ): Promise<boolean> {
    const showSuccess = () => this.notifications.showToast('Visita creada correctamente');
    return this.createWithFollowUps(visit, alerts, objectives, screen, showSuccess);
  }

  /**
   * Whether a card of the agenda can become this visit. Another user, or the same one on another tablet, may
   * have planned it since the sign-in. `isDue` asks the org whether it is still due. If it can't, the user is
   * told why.
   */
  canCreateFromCard(visit: Event, isDue: () => Promise<boolean>): Promise<boolean> {
    return this.whileCreating('Creando visita', async () => {
      let errorMessage = '';
      const checkOrg = async () => {
        const [isStillDue, plannedVisits] = await Promise.all([
          isDue(),
          this.orgVisits.findPlannedElsewhere(visit),
        ]);
        // A planned visit with the same key is this one, whose response was lost.
        const planned = plannedVisits.find(
          (one) => one.Velmo_fld_idVelmo__c !== visit.Velmo_fld_idVelmo__c,
        );
        if (planned)
          errorMessage = `Esta visita ya está planificada para el ${this.timeOf(planned)}. No se ha creado otra.`;
        else if (!isStillDue) errorMessage = 'Esta visita ya no está pendiente. No se ha creado.';
      };
      if (!(await this.saving.attempt((failure) => this.showCreationError(failure), checkOrg)))
        return false;
      // Don't wait for the message: the loading indicator covers it.
      if (errorMessage) void this.notifications.showAlertAceptar('Aviso', errorMessage);
      return !errorMessage;
    });
  }

  /** Same as `create`, for a card of the agenda. The screen tells the user about the success. */
  createFromCard(visit: Event, alerts: AlertChoice[]): Promise<boolean> {
    return this.createWithFollowUps(visit, alerts, [], planningScreens.agenda, () =>
      this.drafts.forget([visit]),
    );
  }

  /**
   * Creates visits without objectives and alerts, one after the other, until one fails. Called again with the
   * same visits, it creates only the missing ones. The screen tells the user about the success.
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
    onCreated: () => unknown,
  ): Promise<boolean> {
    // The account and its segmentation decide about the mark on the point of sale and the front of the
    // objectives.
    if (
      visit.Velmo_fld_cuenta__c &&
      !(await this.downloads.ensureComplete('accounts', 'segmentacion'))
    )
      return false;
    let pendingFollowUps: Promise<unknown> = Promise.resolve();
    if (screen.answersAlert)
      visit.Velmo_fld_visitaCritica__c = !!alerts[0].alerta.Velmo_fld_visitaCritica__c;
    const isCreated = await this.whileCreating('Creando visita', async () => {
      const showError = (failure: unknown) => this.showCreationError(failure);
      if (!(await this.send(visit, showError, screen))) return false;
      // Tell the user first, so that this message doesn't cover later ones about failures.
      await onCreated();
      // Don't wait here: this loading indicator would cover the question about failed steps.
      pendingFollowUps = this.followUps.save(
        'Creando visita',
        this.visitFollowUps.of(visit, alerts, objectives, screen),
      );
      return true;
    });
    await pendingFollowUps;
    return isCreated;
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
    if (isCreated) visit.ActivityDate = this.dates.getDayFromSFDate(visit.StartDateTime);
    return isCreated;
  }

  /** Tells the user about the failure, without waiting until they have read it. */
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
   * Whether the visit is in the store. The ID isn't enough, because the org may lack the user's latest
   * changes.
   */
  private isCreated({ Id }: Event): boolean {
    return !!this.events.getEventById(Id);
  }
}
