import { inject, Injectable } from '@angular/core';
import { developerNames, EstadoVisita, TipoEjecucion, type EventType } from '../constants/codes';
import { AlertAnswer, takesAnswer, type AlertChoice, type Alerta } from '../models/alert';
import type { Event } from '../models/event';
import type { Objetivo } from '../models/objectives';
import { AccountDataService } from './data/account-data.service';
import { AlertasDataService, isReminder } from './data/alertas-data.service';
import { EventDataService } from './data/event-data.service';
import { ObjetivoResultadoDataService } from './data/objetivo-resultado-data.service';
import { RecordTypeDataService } from './data/record-type-data.service';
import { SegmentacionDataService } from './data/segmentacion-data.service';
import { UserDataService } from './data/user-data.service';
import { LoadingService } from './loading.service';
import { NotificationsService } from './notifications.service';
import { SavingService } from './saving.service';
import { WebviewService } from './webview.service';

const visits = developerNames.event;
/** Visits whose kind decides which objectives there are, whatever the point of sale. */
const withOwnObjectives: string[] = [
  visits.Velmo_rt_salidaDeAcompanamientoAMGCA,
  visits.Velmo_rt_visitaPromotorBH,
  visits.Velmo_rt_visitaTelematica,
];

/** All that the org is told of a visit without objectives, alerts or notes. */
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

/**
 * Saves the visits that users plan, on whatever screen. What belongs to a visit follows once the org has
 * it: its objectives, the alerts that it deals with, and the mark on its point of sale.
 */
@Injectable({ providedIn: 'root' })
export class VisitCreationService {
  private readonly events = inject(EventDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly users = inject(UserDataService);
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);

  /** A planned visit of the signed-in user to a point of sale or distributor. It is not saved yet. */
  visitTo(place: string, type: EventType, StartDateTime: string, EndDateTime: string): Event {
    const recordType = this.recordTypes.getRecordTypeByDeveloperName(type, this.events.apiName);
    return Object.assign(this.events.createEventObject(), {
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
  create(visit: Event, alerts: AlertChoice[] = [], objectives: string[] = []): Promise<boolean> {
    return this.whileCreating('Creando visita', async () => {
      if (!(await this.send(visit))) return false;
      // First, so that it does not cover what may go wrong afterwards.
      await this.notifications.showToast('Visita creada correctamente');
      await this.saveWhatFollows(visit, alerts, objectives);
      return true;
    });
  }

  /** As `create`, for a card that became a visit. The screen tells of the success. */
  createFromCard(visit: Event, alerts: AlertChoice[]): Promise<boolean> {
    return this.whileCreating('Creando visita', async () => {
      if (!(await this.send(visit))) return false;
      await this.saveWhatFollows(visit, alerts, []);
      return true;
    });
  }

  /**
   * Creates visits from which nothing follows, one after the other. Those before a refused one stay. The
   * screen tells of the success.
   */
  createPlain(visits: Event[], message = 'Creando visita'): Promise<boolean> {
    return this.whileCreating(message, async () => {
      for (const visit of visits) if (!(await this.send(visit, plainFields))) return false;
      return true;
    });
  }

  /** The front under which the objectives of a visit are found. */
  frontOf(visit: Event): string {
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    return withOwnObjectives.includes(type) ? type : this.outletFrontOf(visit);
  }

  private async whileCreating(message: string, work: () => Promise<boolean>): Promise<boolean> {
    if (this.webview.isOnline()) return this.loading.during(message, work);
    await this.notifications.showAlertAceptar(
      'Aviso',
      'Debes tener conexión para poder crear una nueva visita.',
    );
    return false;
  }

  private send(visit: Event, fields?: (keyof Event)[]): Promise<boolean> {
    visit.ActivityDate = visit.StartDateTime;
    return this.saving.create(this.events, visit, () => this.tellRefusal(), fields);
  }

  /** Not waited for: the indicator lies under the message. */
  private async tellRefusal(): Promise<void> {
    void this.notifications.showAlertAceptar(
      'Aviso',
      'Algo ha salido mal cuando se intentaba crear la visita',
    );
  }

  private async saveWhatFollows(
    visit: Event,
    alerts: AlertChoice[],
    objectives: string[],
  ): Promise<void> {
    const type = this.recordTypes.getRecordTypeDeveloperName(visit.RecordTypeId);
    const front = this.frontOf(visit);
    await Promise.all([
      this.markAccount(visit, type),
      ...objectives.map((code) => this.createObjective(visit, code, type, front)),
      ...alerts
        .filter(({ seleccionada }) => seleccionada)
        .map(({ alerta }) => this.useAlert(visit, alerta)),
    ]);
  }

  /** Nobody needs to be reminded of a visit that is planned. */
  private async markAccount(visit: Event, type: string): Promise<void> {
    const account = this.accounts.getAccountById(visit.Velmo_fld_cuenta__c);
    if (!account) return;
    const { KX_fld_ejecucion__c } = this.segmentations.getSegmentacionByPdv(account.Id);
    const isRecurring =
      this.accounts.getAccountType(account.RecordTypeId) === developerNames.account.Pdv &&
      KX_fld_ejecucion__c === TipoEjecucion.EC;
    const mark =
      type === visits.Velmo_rt_visitaTelematica
        ? { Velmo_fld_habilitadoParaTelematicas__c: false }
        : isRecurring && { KX_fld_isRecurrencyPlanned__c: true };
    if (mark) await this.saving.update(this.accounts, account, mark, 'marcar la cuenta');
  }

  /** An alert turns into an objective of the visit, and is switched off. */
  private async useAlert(visit: Event, alerta: Alerta): Promise<void> {
    const created = await this.createObjective(
      visit,
      alerta.Velmo_fld_objetivo__c,
      visits.Velmo_rt_visitaPdv,
      this.outletFrontOf(visit),
      isReminder(alerta) ? alerta.Velmo_fld_descripcionAlerta__c : '',
    );
    if (!created) return;
    const changes: Partial<Alerta> = {
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_alertaActiva__c: false,
    };
    if (!isReminder(alerta)) changes.Velmo_fld_seleccionarRespuesta__c = '';
    else if (takesAnswer(alerta)) changes.Velmo_fld_seleccionarRespuesta__c = AlertAnswer.Visited;
    await this.saving.update(this.alertas, alerta, changes, 'cerrar la alerta');
  }

  private createObjective(
    visit: Event,
    code: string,
    type: string,
    front: string,
    comment = '',
  ): Promise<boolean> {
    const objective = this.goals.objetivos.create();
    const fields: Partial<Objetivo> = {
      Name: visit.Id,
      Velmo_fld_idVelmo__c: objective.Id,
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_objetivo__c: code,
      Velmo_fld_comentarioObjetivo__c: comment,
      Velmo_fld_tipoDeVisita__c: type,
      Velmo_fld_frente__c: front,
      Velmo_fld_estado__c: visit.Velmo_fld_estado__c,
      Velmo_fld_fechaDeCreacion__c: visit.StartDateTime,
      Velmo_fld_fechaDeCierre__c: visit.Velmo_fld_fechaHoraCierre__c,
      Velmo_fld_account__c: visit.Velmo_fld_cuenta__c,
      Velmo_fld_visitaCritica__c: visit.Velmo_fld_visitaCritica__c,
    };
    return this.saving.create(
      this.goals.objetivos,
      Object.assign(objective, fields),
      'crear el objetivo',
    );
  }

  private outletFrontOf({ Velmo_fld_cuenta__c }: Event): string {
    return this.segmentations.getSegmentacionByPdv(Velmo_fld_cuenta__c).KX_fld_frente__c;
  }
}
