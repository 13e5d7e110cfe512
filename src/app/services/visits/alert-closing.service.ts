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

/**
 * Saves the user's answers to alerts. Asks the org first whether a colleague has answered the alert since the
 * sign-in.
 */
@Injectable({ providedIn: 'root' })
export class AlertClosingService {
  private readonly alertas = inject(AlertasDataService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);

  /**
   * Sends the user's answer to an alert. If another user has already answered or closed the alert, tells the
   * user and sends nothing. Returns false only if the org can't be reached or rejects the answer.
   */
  async answer(answeredAlert: Alerta, changes: Partial<Alerta>, task: Task): Promise<boolean> {
    // The alerts may have been downloaded again since the caller has started, after a new sign-in.
    const alerta = this.alertas.find(answeredAlert.Id) ?? answeredAlert;
    let isAnsweredElsewhere = false;
    const check = async () =>
      (isAnsweredElsewhere = await this.wasAnsweredElsewhere(alerta, changes));
    if (!(await this.saving.attempt(task, check))) return false;
    if (isAnsweredElsewhere) return true;
    const accepted = await this.saving.update(this.alertas, alerta, changes, task, {
      withUnchangedFields: true,
    });
    // The org closes an answered alert by itself. If it has rejected earlier changes to this alert, they need
    // no retry now.
    if (accepted && !staysOpen(alerta)) {
      this.alertas.noteUpdated(alerta, { Velmo_fld_alertaActiva__c: false });
      this.saving.discardRejected(this.alertas, alerta);
    }
    return accepted;
  }

  /**
   * Whether another user has answered or closed the alert. If so, updates the alert on the tablet from the
   * org and tells the user. `changes` is the user's own answer. If the org already has exactly this answer,
   * returns false, because the answer has arrived and only its response was lost.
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
    // Don't wait until the user closes the message. A loading indicator may cover it until this function has
    // returned.
    void this.notifications.showAlertAceptar(
      'Aviso',
      'Esta alerta ya se había respondido o cerrado. Se queda como estaba.',
    );
    return true;
  }
}
