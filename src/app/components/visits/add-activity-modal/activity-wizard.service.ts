import { inject, Injectable } from '@angular/core';
import type { Account } from '../../../models/account';
import type { AlertChoice, Alerta } from '../../../models/alert';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService, type Inputs } from '../../../services/screen/notifications.service';
import {
  planningScreens,
  type PlanningScreen,
  type PlanningScreenName,
} from '../../../services/visits/planning-screens';
import {
  type CreatedVisit,
  VisitCreationService,
} from '../../../services/visits/visit-creation.service';
import { CustomPopoverComponent } from '../../basics/custom-popover/custom-popover.component';
import { AddActivityModalComponent, markedForClosingMessage } from './add-activity-modal.component';

/** Alert that a new visit answers. */
interface AnsweredAlert {
  alerta: Alerta;
  isUnnecessary: Promise<boolean>;
}

/**
 * Opens the wizard for planning a visit. Then saves the visit with its objectives, and answers the selected
 * alerts.
 */
@Injectable({ providedIn: 'root' })
export class ActivityWizardService {
  private readonly accounts = inject(AccountDataService);
  private readonly alertas = inject(AlertasDataService);
  private readonly visitCreation = inject(VisitCreationService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly downloads = inject(DownloadsService);
  private readonly profiles = inject(ProfileDataService);

  /**
   * Lets the user plan a visit, which can be the answer to an alert. Returns the visit if the org has
   * accepted it, otherwise undefined.
   *
   * Without a first `page`, the wizard starts with the type of visit if the account is a distributor, otherwise with
   * the day and hours.
   */
  async plan(
    inputs: Omit<Inputs<AddActivityModalComponent>, 'save'>,
    screenName: PlanningScreenName,
    answer?: AnsweredAlert,
  ): Promise<CreatedVisit | undefined> {
    // Without the lists of accounts and visits, the wizard can't recognise duplicate visits, or accounts that
    // are marked for closing.
    if (!(await this.downloads.ensureComplete('accounts', 'eventos'))) return undefined;
    const { accountId = '' } = inputs;
    // The distributors of GCC users come from a separate download.
    const isAccountMissing = accountId && !this.accounts.getAccountById(accountId);
    if (isAccountMissing && !(await this.downloads.ensureComplete('distribuidoresGCC')))
      return undefined;
    const screen: PlanningScreen = planningScreens[screenName];
    const account = this.accounts.getAccountById(accountId);
    if (
      account?.KX_fld_bloqueado__c &&
      (screen.refusesClosingDistributors || this.accounts.isPdv(account))
    ) {
      await this.notifications.showToast(markedForClosingMessage);
      return undefined;
    }
    const isDistributor = account && !this.accounts.isPdv(account);
    let created: CreatedVisit | undefined;
    await this.notifications.openModal(
      AddActivityModalComponent,
      {
        page: isDistributor ? 'select-activity' : 'select-data',
        ...inputs,
        save: async (visit, objectives) => {
          if (answer && (await this.loading.during('Creando visita', () => answer.isUnnecessary)))
            return true;
          if (answer && !this.accounts.getAccountById(visit.Velmo_fld_cuenta__c)) {
            await this.notifications.showToast(
              'No se puede crear una visita para un punto de venta no asignado',
            );
            return true;
          }
          const alerts = answer
            ? [{ alerta: answer.alerta, seleccionada: true }]
            : await this.chooseAlertsOfOutlet(visit, screen);
          // If the user closes the list of alerts without confirming it, the visit is not created.
          if (!alerts) return true;
          created = await this.visitCreation.create(visit, alerts, objectives, screen);
          return !!created;
        },
      },
      { backdropDismiss: screen.closesOnOutsideTap },
    );
    return created;
  }

  /** Plans a visit to an account. */
  planFor(account: Account, screenName: PlanningScreenName): Promise<CreatedVisit | undefined> {
    return this.plan({ accountId: account.Id }, screenName);
  }

  /**
   * Plans a visit that answers an alert about its account. `isUnnecessary` tells whether a colleague has
   * answered the alert already. The wizard then closes, and no visit is created.
   */
  planFromAlert(
    alerta: Alerta,
    isUnnecessary: Promise<boolean>,
  ): Promise<CreatedVisit | undefined> {
    const inputs = { accountId: alerta.Velmo_fld_pdv__c, alerta: true, isUnnecessary };
    return this.plan(inputs, 'alerts', { alerta, isUnnecessary });
  }

  /**
   * Asks the user which alerts a new visit deals with. Returns undefined if the user closes the list without
   * confirming it. A download of the alerts covers the page, because the user has already planned the visit.
   */
  async chooseAlerts(findAlerts: () => Alerta[]): Promise<AlertChoice[] | undefined> {
    // If the alerts can't be downloaded, the user sees a message, but can still plan the visit. The alerts
    // stay open.
    const isRead = await this.loading.during('', () => this.downloads.ensureComplete('avisos'));
    if (isRead === undefined) return undefined;
    const alertas = findAlerts();
    if (!alertas.length) return [];
    const choices = await this.notifications.openModal(CustomPopoverComponent, {
      type: 4,
      alertas,
    });
    return choices as AlertChoice[] | undefined;
  }

  private async chooseAlertsOfOutlet(
    { Velmo_fld_cuenta__c: pdv }: Event,
    { asksForAlerts }: PlanningScreen,
  ): Promise<AlertChoice[] | undefined> {
    // Promoters don't work with these alerts. A visit of theirs would close them for the sales managers.
    if (!pdv || !asksForAlerts || this.profiles.isPro) return [];
    return this.chooseAlerts(() => this.alertas.dameAlertasAutomaticasPorPdv(pdv));
  }
}
