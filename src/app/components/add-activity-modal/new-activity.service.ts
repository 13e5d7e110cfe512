import { inject, Injectable } from '@angular/core';
import type { AlertChoice } from '../../models/alert';
import type { Event } from '../../models/event';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alert-data.service';
import { NewVisitService } from '../../services/new-visit.service';
import { NotificationsService, type Inputs } from '../../services/notifications.service';
import { CustomPopoverComponent } from '../custom-popover/custom-popover.component';
import { AddActivityModalComponent, markedForClosing } from './add-activity-modal.component';

/** Leads the user from the wish to plan a visit to the visit in the org. */
@Injectable({ providedIn: 'root' })
export class NewActivityService {
  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly newVisits = inject(NewVisitService);
  private readonly notifications = inject(NotificationsService);

  /** Gives the visit once the org has it, or nothing. */
  async plan(inputs: Omit<Inputs<AddActivityModalComponent>, 'save'>): Promise<Event | undefined> {
    if (this.accounts.getAccountById(inputs.accountId ?? '')?.KX_fld_bloqueado__c) {
      await this.notifications.showToast(markedForClosing);
      return undefined;
    }
    let created: Event | undefined;
    await this.notifications.openModal(AddActivityModalComponent, {
      ...inputs,
      save: async (visit, objectives) => {
        const alerts = await this.chooseAlerts(visit.Velmo_fld_cuenta__c);
        // Whoever closes the alerts wants no visit.
        if (!alerts) return true;
        if (!(await this.newVisits.create(visit, alerts, objectives))) return false;
        created = visit;
        return true;
      },
    });
    return created;
  }

  private async chooseAlerts(pdv: string): Promise<AlertChoice[] | undefined> {
    const alertas = this.alertas.dameAlertasAutomaticasPorPdv(pdv);
    if (!alertas.length) return [];
    const choices = await this.notifications.openModal(CustomPopoverComponent, {
      type: 4,
      alertas,
    });
    return choices as AlertChoice[] | undefined;
  }
}
