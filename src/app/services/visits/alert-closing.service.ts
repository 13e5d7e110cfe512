import { inject, Injectable } from '@angular/core';
import { Alerta, staysOpen } from '../../models/alert';
import { AlertasDataService } from '../data/alertas-data.service';
import { HttpService } from '../org/http.service';
import { SavingService, type Task } from '../saving/saving.service';
import { NotificationsService } from '../screen/notifications.service';

const answerFields = [
  'Velmo_fld_alertaActiva__c',
  'Velmo_fld_seleccionarRespuesta__c',
  'Velmo_fld_comentariosRespuesta__c',
  'Velmo_fld_ResultadoNPS__c',
  'Velmo_fld_idVisita__c',
] as const;

/** Answers alerts. Asks the org first, because a colleague may have dealt with them since the sign-in. */
@Injectable({ providedIn: 'root' })
export class AlertClosingService {
  private readonly alertas = inject(AlertasDataService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);

  /**
   * Sends the user's answer to an alert. Returns whether the alert is answered. If another user has already
   * answered or closed it, that stays and the user is told.
   */
  async answer(alerta: Alerta, changes: Partial<Alerta>, task: Task): Promise<boolean> {
    let isAnsweredElsewhere = false;
    const check = async () =>
      (isAnsweredElsewhere = await this.wasAnsweredElsewhere(alerta, changes));
    if (!(await this.saving.attempt(task, check))) return false;
    if (isAnsweredElsewhere) return true;
    const accepted = await this.saving.update(this.alertas, alerta, changes, task, {
      withUnchangedFields: true,
    });
    // The org closes the alert itself. Changes that it rejected earlier are not pending any more.
    if (accepted && !staysOpen(alerta)) {
      this.alertas.noteUpdated(alerta, { Velmo_fld_alertaActiva__c: false });
      this.saving.discardRejected(this.alertas, alerta);
    }
    return accepted;
  }

  /**
   * Whether another user has answered or closed the alert. If so, the tablet takes over the org's values and
   * the user is told. If the org already has exactly these `changes`, they are the user's own, from a request
   * whose response was lost.
   */
  async wasAnsweredElsewhere(alerta: Alerta, changes?: Partial<Alerta>): Promise<boolean> {
    const orgAlert = new Alerta(
      await this.http.getRecord(this.alertas.apiName, alerta.Id, answerFields),
    );
    const matchesOrg = (values: Partial<Alerta>) =>
      answerFields.every((name) => !(name in values) || values[name] === orgAlert[name]);
    const { Velmo_fld_seleccionarRespuesta__c } = alerta;
    const isStillOpen = matchesOrg({
      Velmo_fld_alertaActiva__c: true,
      Velmo_fld_seleccionarRespuesta__c,
    });
    if (isStillOpen || (changes && matchesOrg(changes))) return false;

    const answer = Object.fromEntries(answerFields.map((name) => [name, orgAlert[name]]));
    this.alertas.noteUpdated(alerta, answer);
    this.saving.discardRejected(this.alertas, alerta);
    // Don't wait for the message: a loading indicator may cover it.
    void this.notifications.showAlertAceptar(
      'Aviso',
      'Esta alerta ya se había respondido o cerrado. Se queda como estaba.',
    );
    return true;
  }
}
