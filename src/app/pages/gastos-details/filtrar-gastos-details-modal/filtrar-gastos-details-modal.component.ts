import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton, IonCheckbox } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import type { FilterChoice } from '../filter-choices';
import { SelectAccountFiltrosPage } from './select-account-filtros/select-account-filtros.page';

/** Filters for the lists of the settlement page. An empty filter matches every row. */
export interface FiltrosLiquidacion {
  /** Customer code of a point of sale. */
  pdv: string;
  envase: string;
  /** Selected months, from "01" to "12". */
  meses: string[];
}

export const noFiltros: FiltrosLiquidacion = { pdv: '', envase: '', meses: [] };

/**
 * Dialog that filters a list of the settlement page by point of sale. If the caller provides the choices, the
 * dialog also filters by pack format and month. Closes with a copy of the filters, or with undefined if the
 * user cancels.
 */
@Component({
  selector: 'filtrar-gastos-details-modal',
  templateUrl: 'filtrar-gastos-details-modal.component.html',
  styleUrl: 'filtrar-gastos-details-modal.component.css',
  imports: [DialogComponent, IonButton, IonCheckbox, SelectInputComponent],
})
export class FiltrarGastosDetailsModalComponent extends OverlayDirective<FiltrosLiquidacion> {
  /** Filters that are selected when the dialog opens. */
  readonly filtros = input(noFiltros);
  readonly pdvs = input<FilterChoice[]>([]);
  readonly envases = input<FilterChoice[]>();
  readonly hasMeses = input(false);

  private readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);

  protected readonly selectedFilters = linkedSignal(() => this.filtros());
  protected readonly nombrePdv = computed(
    () => this.pdvs().find(({ id }) => id === this.selectedFilters().pdv)?.nombre ?? '',
  );
  protected readonly envaseSelect = computed(() =>
    this.envases()?.map(({ id, nombre }) => ({ value: id, label: nombre })),
  );
  protected readonly meses = Array.from({ length: 12 }, (_, month) => ({
    value: `${month + 1}`.padStart(2, '0'),
    name: this.dates.getMonthName(month).toUpperCase(),
  }));

  protected change(filtros: Partial<FiltrosLiquidacion>): void {
    this.selectedFilters.update((edited) => ({ ...edited, ...filtros }));
  }

  /**
   * Lets the user search for the point of sale to filter by. Closing the search without a selection clears
   * the point of sale.
   */
  protected async goToAccountSearch(): Promise<void> {
    const pdv = await this.notifications.openModal(
      SelectAccountFiltrosPage,
      { acc: this.pdvs() },
      { backdropDismiss: true, isReadOnly: true },
    );
    this.change({ pdv: pdv ?? '' });
  }

  protected onChangedCheck(mes: string, isSelected: boolean): void {
    const others = this.selectedFilters().meses.filter((other) => other !== mes);
    this.change({ meses: isSelected ? [...others, mes] : others });
  }

  protected limpiarFiltros(): void {
    this.selectedFilters.set(noFiltros);
  }
}
