import { Component, inject, input } from '@angular/core';
import { NavController } from '@ionic/angular';
import { ActivityWizardService } from '../../../../components/add-activity-modal/activity-wizard.service';
import { agendaNegra, avisoNegro, papelNegro } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { AccountLinksService } from '../../../../services/account-links/account-links.service';

/** What can be done for a point of sale, below its figures. */
@Component({
  selector: 'vision-360-actions',
  templateUrl: 'vision360-actions.component.html',
  styleUrl: 'vision360-actions.component.css',
})
export class Vision360ActionsComponent {
  readonly account = input.required<Account>();

  protected readonly icons = { agendaNegra, avisoNegro, papelNegro };
  private readonly links = inject(AccountLinksService);
  private readonly navigation = inject(NavController);
  private readonly wizard = inject(ActivityWizardService);

  protected addActivity(): void {
    void this.wizard.planFor(this.account(), 'accountOverview');
  }

  protected onClickAAEE(): void {
    void this.links.open('mostrarAAEE', this.account(), 'Acuerdos especiales');
  }

  protected onClickWF(): void {
    void this.links.open('workflow', this.account(), 'Workflow');
  }

  protected onClickVerIDB(): void {
    void this.links.open('mostrarIdb', this.account(), 'Ver IDB');
  }

  protected onClickCrearIDB(): void {
    void this.links.order(this.account(), 'Crear IDB');
  }

  protected onClickRutas(): void {
    void this.navigation.navigateForward('/activity-rutas');
  }

  protected onClickAlertas(): void {
    void this.navigation.navigateForward('/notifications');
  }
}
