import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { EntradaHorecaDataService } from '../../../services/trade/entrada-horeca-data.service';
import type { PresupuestoMarca, TipoAccion } from '../../../services/trade/trade-answers';
import { AmountCellComponent } from '../../basics/tables/amount-cell.component';
import { budgetTables } from './budget-tables';
import { SelectPh1ModalPage } from './select-ph1-modal/select-ph1-modal.page';

/**
 * Tables with trade-marketing budgets. They show the budgets for a point of sale, or those of a sales
 * manager. With the latter, the user can request actions, such as a terrace.
 */
@Component({
  selector: 'app-presupuesto-horeca',
  templateUrl: 'presupuesto-horeca.component.html',
  styleUrl: 'presupuesto-horeca.component.css',
  host: { '[class.by-brand]': '!presupuestosPorPdv()' },
  imports: [AmountCellComponent, IonButton],
})
export class PresupuestoHorecaComponent {
  readonly tiposPresupuestos = input<TipoAccion[]>([]);
  readonly presupuestosPorPdv = input(false);

  private readonly notifications = inject(NotificationsService);
  private readonly trade = inject(EntradaHorecaDataService);

  protected readonly types = computed(() =>
    budgetTables(this.tiposPresupuestos(), this.presupuestosPorPdv()),
  );

  /**
   * Lets the user select a point of sale, then creates a draft request for a trade-marketing action, such as
   * a terrace, and opens it on the web pages of the trade-marketing service. If the service doesn't allow
   * this action at the moment, only shows the service's explanation.
   */
  protected async solicitar(row: PresupuestoMarca): Promise<void> {
    const { tipoAccionId: accionId, tipoAccionBloqueada, tipoAccionBloqueadaTexto } = row;
    if (tipoAccionBloqueada !== false) {
      await this.notifications.showAlertAceptar('Aviso', tipoAccionBloqueadaTexto ?? '');
      return;
    }
    const idPH1 = await this.notifications.openModal(
      SelectPh1ModalPage,
      {},
      { backdropDismiss: true, isReadOnly: true },
    );
    if (idPH1) await this.trade.nuevaSolicitud({ ...this.trade.gestor, idPH1, accionId });
  }
}
