import { inject, Injectable } from '@angular/core';
import { developerNames, TipoEjecucion } from '../constants/codes';
import type { AlertChoice, Alerta } from '../models/alert';
import type { Event } from '../models/event';
import type { Objetivo } from '../models/objectives';
import { AccountDataService } from './data/account-data.service';
import { AlertasDataService } from './data/alert-data.service';
import { EventDataService } from './data/event-data.service';
import { ObjetivoResultadoDataService } from './data/objective-data.service';
import { SegmentacionDataService } from './data/segmentation-data.service';
import { LoadingService } from './loading.service';
import { NotificationsService } from './notifications.service';
import { SavingService } from './saving.service';
import { GeneralUtilsService } from './utils/general-utils.service';
import { WebviewService } from './webview.service';

const visits = developerNames.event;
/** Visits whose kind decides which objectives there are, whatever the point of sale. */
const withOwnObjectives: string[] = [
  visits.Velmo_rt_salidaDeAcompanamientoAMGCA,
  visits.Velmo_rt_visitaPromotorBH,
  visits.Velmo_rt_visitaTelematica,
];

/**
 * Saves the visits that users plan, on whatever screen. What belongs to a visit follows once the org has
 * it: its objectives, the alerts that it deals with, and the mark on its point of sale.
 */
@Injectable({ providedIn: 'root' })
export class NewVisitService {
  private readonly events = inject(EventDataService);
  private readonly accounts = inject(AccountDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);
  private readonly utils = inject(GeneralUtilsService);

  /**
   * Creates the visit, with objectives by their codes and with the alerts that it deals with. Tells the
   * user how it went; a refused visit leaves nothing behind.
   */
  async create(
    visit: Event,
    alerts: AlertChoice[] = [],
    objectives: string[] = [],
  ): Promise<boolean> {
    if (!this.webview.isOnline()) {
      await this.notifications.showAlertAceptar(
        'Aviso',
        'Debes tener conexión para poder crear una nueva visita.',
      );
      return false;
    }
    return this.loading.during('Creando visita', async () => {
      if (!(await this.saving.create(this.events, visit, () => this.tellRefusal()))) return false;
      // First, so that it does not cover what may go wrong afterwards.
      await this.notifications.showToast('Visita creada correctamente');
      await this.saveWhatFollows(visit, alerts, objectives);
      return true;
    });
  }

  /** The front under which the objectives of a visit are found. */
  frontOf(visit: Event): string {
    const type = this.utils.getRecordTypeDeveloperName(visit.RecordTypeId);
    return withOwnObjectives.includes(type) ? type : this.outletFrontOf(visit);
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
    const type = this.utils.getRecordTypeDeveloperName(visit.RecordTypeId);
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
    );
    if (!created) return;
    const changes = {
      Velmo_fld_seleccionarRespuesta__c: '',
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_alertaActiva__c: false,
    };
    await this.saving.update(this.alertas, alerta, changes, 'cerrar la alerta');
  }

  private createObjective(
    visit: Event,
    code: string,
    type: string,
    front: string,
  ): Promise<boolean> {
    const objective = this.goals.objetivos.create();
    const fields: Partial<Objetivo> = {
      Name: visit.Id,
      Velmo_fld_idVelmo__c: objective.Id,
      Velmo_fld_idVisita__c: visit.Velmo_fld_idVelmo__c,
      Velmo_fld_objetivo__c: code,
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
