/*
 * Shows the visits to an account and turns taps into calls of two services: ScreensService opens
 * an existing visit, and ActivityWizardService plans a new one. The page holds no state besides
 * its account input.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import { ActivityWizardService } from '../../../components/visits/add-activity-modal/activity-wizard.service';
import { VisitListComponent } from '../../../components/visits/visit-list/visit-list.component';
import { iconCruzVerde } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import type { Event } from '../../../models/event';
import { ScreensService } from '../../../services/screen/screens.service';
import { once } from '../../../services/utils/once';

/** "Visitas": the user's planned and past visits to an account. */
@Component({
  selector: 'page-account-historico-visita',
  templateUrl: 'account-historico-visita.page.html',
  styleUrl: 'account-historico-visita.page.css',
  imports: [IonButton, VisitListComponent, WhenReadDirective],
})
export class AccountHistoricoVisitaPage {
  readonly account = input.required<Account>();

  protected readonly iconCruzVerde = iconCruzVerde;
  private readonly screens = inject(ScreensService);
  private readonly wizard = inject(ActivityWizardService);

  /**
   * Planning is asynchronous, so a second tap could open a second form; once() prevents this. The
   * text 'accountVisits' tells the wizard from where it was started.
   */
  protected addVisita(): Promise<void> {
    return once(this, () => this.wizard.planFor(this.account(), 'accountVisits'));
  }

  /** Opens the notes of a visit, with a button that returns to the account's visits. */
  protected goNotas(visit: Event): void {
    this.screens.openVisit(visit, { historico: true, tabInicial: 'notas', volver: true });
  }

  /**
   * Leads to a different screen than goNotas(): the details of a past visit, without options for
   * the initial tab or the way back.
   */
  protected goToDetalle(visit: Event): void {
    this.screens.openPastVisit(visit);
  }
}
