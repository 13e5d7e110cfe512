/*
 * Renders a fixed list of actions as buttons, and a tap runs the function of its action. The
 * functions only delegate: to the visit wizard, to the service that opens links for an account, or
 * to navigation. The component keeps no state of its own, and results such as an alert about a
 * missing link come from those services.
 */
import { Component, inject, input } from '@angular/core';
import { NavController } from '@ionic/angular';
import { ActivityWizardService } from '../../../../components/visits/add-activity-modal/activity-wizard.service';
import { agendaNegra, avisoNegro, papelNegro } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { AccountLinksService } from '../../../../services/accounts/account-links/account-links.service';
import { ScreensService } from '../../../../services/screen/screens.service';

/** Buttons in the overview of a point of sale, for example to plan a visit. */
@Component({
  selector: 'vision-360-actions',
  template: `
    @for (action of actions; track action.name) {
      <button type="button" class="card" (click)="action.run()">
        <img [src]="action.picture" width="24" height="24" alt="" />
        {{ action.name }}
      </button>
    }
  `,
  styleUrl: 'vision360-actions.component.css',
})
export class Vision360ActionsComponent {
  readonly account = input.required<Account>();

  private readonly links = inject(AccountLinksService);
  private readonly navigation = inject(NavController);
  private readonly screens = inject(ScreensService);
  private readonly wizard = inject(ActivityWizardService);

  /**
   * The list is built while the component is constructed, when the required `account` input has no
   * value yet and reading it would throw. Each `run` therefore reads `account()` only on a tap,
   * which also gives it the account shown at that time.
   */
  protected readonly actions = [
    {
      name: 'Agendar visita',
      picture: agendaNegra,
      run: () => this.wizard.planFor(this.account(), 'accountOverview'),
    },
    {
      name: 'Ver AAEE',
      picture: papelNegro,
      // The first argument is the name by which the link is looked up, the last one the label that
      // the user sees in the alert if the link is missing.
      run: () => this.links.open('mostrarAAEE', this.account(), 'Acuerdos especiales'),
    },
    {
      name: 'WF AAEE',
      picture: papelNegro,
      run: () => this.links.open('workflow', this.account(), 'Workflow'),
    },
    {
      name: 'Ver base instalada',
      picture: papelNegro,
      run: () => this.links.open('mostrarIdb', this.account(), 'Ver IDB'),
    },
    {
      name: 'Solicitar Órdenes C.',
      picture: papelNegro,
      // Unlike `open`, `order` gets no link name. It looks up the link `crearIdb` itself.
      run: () => this.links.order(this.account(), 'Crear IDB'),
    },
    {
      name: 'Asignar Ruta',
      picture: agendaNegra,
      run: () => this.navigation.navigateForward('/activity-rutas'),
    },
    {
      name: 'Alertas',
      picture: avisoNegro,
      run: () => this.screens.openAlerts(),
    },
  ];
}
