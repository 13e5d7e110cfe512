import { inject, Injectable } from '@angular/core';
import type { AlertChoice, Alerta } from '../../models/alert';
import type { Event } from '../../models/event';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alertas-data.service';
import { VisitCreationService } from '../../services/visit-creation.service';
import { NotificationsService, type Inputs } from '../../services/notifications.service';
import { CustomPopoverComponent } from '../custom-popover/custom-popover.component';
import { AddActivityModalComponent, markedForClosing } from './add-activity-modal.component';

/** Leads the user from the wish to plan a visit to the visit in the org. */
@Injectable({ providedIn: 'root' })
export class ActivityWizardService {
  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly visitCreation = inject(VisitCreationService);
  private readonly notifications = inject(NotificationsService);

  /**
   * Gives the visit once the org has it, or nothing. During a visit its next one is planned, which deals with no
   * alerts.
   */
  async plan(
    inputs: Omit<Inputs<AddActivityModalComponent>, 'save'>,
    { isNext = false } = {},
  ): Promise<Event | undefined> {
    if (this.accounts.getAccountById(inputs.accountId ?? '')?.KX_fld_bloqueado__c) {
      await this.notifications.showToast(markedForClosing);
      return undefined;
    }
    let created: Event | undefined;
    await this.notifications.openModal(AddActivityModalComponent, {
      ...inputs,
      save: async (visit, objectives) => {
        const notices = isNext
          ? []
          : this.alertas.dameAlertasAutomaticasPorPdv(visit.Velmo_fld_cuenta__c);
        const alerts = await this.chooseAlerts(notices);
        // Whoever closes the alerts wants no visit.
        if (!alerts) return true;
        if (!(await this.visitCreation.create(visit, alerts, objectives, isNext))) return false;
        created = visit;
        return true;
      },
    });
    return created;
  }

  /** Asks with which of the alerts a new visit deals. Nothing, when the user closes the list. */
  async chooseAlerts(alertas: Alerta[]): Promise<AlertChoice[] | undefined> {
    if (!alertas.length) return [];
    const choices = await this.notifications.openModal(CustomPopoverComponent, {
      type: 4,
      alertas,
    });
    return choices as AlertChoice[] | undefined;
  }
}
