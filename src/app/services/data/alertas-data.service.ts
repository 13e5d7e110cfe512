import { computed, inject, Injectable } from '@angular/core';
import type { Account } from '../../models/account';
import type { SincroRecord, PendingDraft } from '../../models/pending-change';
import { Alerta } from '../../models/alert';
import { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

const label = 'Alerta';

type Kind = (alerta: Alerta) => boolean;
const ofKind =
  (...kinds: string[]): Kind =>
  ({ Velmo_fld_notificacion__c }) =>
    kinds.includes(Velmo_fld_notificacion__c);

/** Whether the alert is a notice, which the user can select as an objective of a new visit. */
const isNotice = ofKind('Aviso');
/** Whether the alert reminds the user that a point of sale is due for a visit. */
export const isReminder = ofKind('Agenda', 'Agenda-Campana');
const isQuestion = ofKind('Campana', 'Agenda-Campana');
const isActive = (alerta: Alerta) => isAlive(alerta) && alerta.Velmo_fld_alertaActiva__c;

@Injectable({ providedIn: 'root' })
export class AlertasDataService extends RecordStore<Alerta> {
  readonly apiName = 'Velmo_obj_alertas__c';
  protected readonly type = Alerta;

  readonly setAlertas = this.set;

  private readonly accounts = inject(AccountDataService);

  readonly getAlertas = computed(() => this.list().filter(isActive));

  getAlertasCerradas(): Alerta[] {
    return this.list().filter((alerta) => !alerta.Velmo_fld_alertaActiva__c);
  }

  /**
   * Returns the active alert from which a visit was created. `id` is the local ID of the visit
   * (`Velmo_fld_idVelmo__c`).
   */
  getAlertaByidVisita(id: string): Alerta | undefined {
    return this.findBy('Velmo_fld_idVisita__c', id).find(isActive);
  }

  /**
   * Returns the accounts in the user's perimeter with active reminders. An account with two reminders is listed
   * twice.
   */
  dameAlertasRecurrencia(): Account[] {
    return this.getAlertas()
      .filter(isReminder)
      .map((alerta) => this.accounts.findInPerimeter(alerta.Velmo_fld_pdv__c))
      .filter((account) => account !== undefined);
  }

  dameAlertasRecurrenciaPorPdv(pdv: string): Alerta[] {
    return this.ofOutlet(pdv, isReminder);
  }

  dameAlertasAutomaticasPorPdv(pdv: string): Alerta[] {
    return this.ofOutlet(pdv, isNotice);
  }

  tieneAlertasDeRecurrencia(pdv: string, estado: boolean, alertas: Alerta[]): boolean {
    return alertas.some(
      (alerta) =>
        isReminder(alerta) &&
        alerta.Velmo_fld_alertaActiva__c === estado &&
        alerta.Velmo_fld_pdv__c === pdv,
    );
  }

  getAlertasCampanaSinRespuestaByPdv(pdv: string): Alerta[] {
    return this.ofOutlet(pdv, isUnanswered);
  }

  readonly getAlertasCampanaSinRespuesta = computed(() => this.getAlertas().filter(isUnanswered));

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows(label, (alerta) => this.titleOf(alerta));
  }

  /**
   * Describes an alert with unsaved input for the list of pending changes. Returns undefined if the alert is
   * closed.
   */
  describeDraft(id: string): PendingDraft | undefined {
    const alerta = this.find(id);
    return alerta && isActive(alerta)
      ? { object: label, name: this.titleOf(alerta), id }
      : undefined;
  }

  /** Returns a new, unsaved alert that is active and starts today. */
  createAlert(): Alerta {
    return Object.assign(this.create(), {
      Velmo_fld_alertaActiva__c: true,
      Velmo_fld_fechaInicio__c: this.dates.getFormatDateAndHourToSF(new Date()),
    });
  }

  /**
   * Returns the name of the alert's point of sale. Takes it from the alert if the point of sale is not among
   * the user's accounts.
   */
  outletOf({ Velmo_fld_pdv__c, Velmo_fld_puntoDeVenta__c }: Alerta): string {
    return this.accounts.getAccountName(Velmo_fld_pdv__c) || Velmo_fld_puntoDeVenta__c;
  }

  private titleOf(alerta: Alerta): string {
    return this.outletOf(alerta) || alerta.Name;
  }

  private ofOutlet(pdv: string, kind: Kind): Alerta[] {
    return this.findBy('Velmo_fld_pdv__c', pdv).filter(
      (alerta) => isActive(alerta) && kind(alerta),
    );
  }
}

function isUnanswered(alerta: Alerta): boolean {
  return isQuestion(alerta) && !alerta.Velmo_fld_seleccionarRespuesta__c;
}
