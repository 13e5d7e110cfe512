import { inject, Injectable } from '@angular/core';
import type { AlertChoice } from '../../models/alert';
import type { Event } from '../../models/event';
import { AccountDataService } from '../../services/data/account-data.service';
import { AlertasDataService } from '../../services/data/alert-data.service';
import { NewVisitService } from '../../services/new-visit.service';
import { NotificationsService, type Inputs } from '../../services/notifications.service';
import { CustomPopoverComponent } from '../custom-popover/custom-popover.component';
import { AddActivityModalComponent } from './add-activity-modal.component';

/** Leads the user from the wish to plan a visit to the visit in the org. */
@Injectable({ providedIn: 'root' })
export class NewActivityService {
  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly newVisits = inject(NewVisitService);
  private readonly notifications = inject(NotificationsService);

  /** Gives the visit once the org has it, or nothing. */
  async plan(inputs: Inputs<AddActivityModalComponent>): Promise<Event | undefined> {
    const visit = await this.notifications.openModal<AddActivityModalComponent, Event>(
      AddActivityModalComponent,
      inputs,
    );
    if (!visit) return undefined;
    const choices = await this.chooseAlerts(visit);
    return choices && (await this.newVisits.create(visit, choices)) ? visit : undefined;
  }

  /** The alerts that the visit is to deal with. Whoever closes the list wants no visit. */
  private async chooseAlerts({
    Velmo_fld_cuenta__c: pdv,
  }: Event): Promise<AlertChoice[] | undefined> {
    const alertas = this.alertas.dameAlertasAutomaticasPorPdv(pdv);
    if (!alertas.length) return [];
    return this.notifications.openModal<CustomPopoverComponent, AlertChoice[]>(
      CustomPopoverComponent,
      { type: 4, account: this.accounts.getAccountById(pdv), alertas },
    );
  }
}
