import { Component, inject, input, linkedSignal, untracked } from '@angular/core';
import { OverlayDirective, stepsHost } from '../../../components/basics/dialog/overlay.directive';
import { SelectAccountPage } from '../../../components/visits/add-activity-modal/select-account/select-account.page';
import type { Account } from '../../../models/account';
import type { RutaPdv } from '../../../models/route';
import { AccountDataService } from '../../../services/data/account-data.service';
import {
  HorarioRutaModalPage,
  type LineChanges,
} from '../horario-ruta-modal/horario-ruta-modal.page';

/** Dialog to change a line of a route: its point of sale, day and hours. */
@Component({
  selector: 'generar-linea-ruta-modal',
  templateUrl: 'generar-linea-ruta-modal.component.html',
  host: stepsHost,
  imports: [HorarioRutaModalPage, SelectAccountPage],
})
export class GenerarLineaRutaModalComponent extends OverlayDirective<LineChanges> {
  readonly linea = input.required<RutaPdv>();

  private readonly accounts = inject(AccountDataService);
  /** Selected point of sale. When the dialog opens, it is the current point of sale of the route line. */
  protected readonly account = linkedSignal(() => {
    const { pdv } = this.linea();
    return untracked(() => this.accounts.getAccountById(pdv));
  });
  /** Whether the list of points of sale is open. Day and hours are hidden then, but keep their values. */
  protected readonly isListOpen = linkedSignal(() => !this.account());

  protected selectAccount(account: Account): void {
    this.account.set(account);
    this.isListOpen.set(false);
  }
}
