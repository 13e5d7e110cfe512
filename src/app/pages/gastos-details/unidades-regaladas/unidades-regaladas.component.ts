/*
 * Shows the free units of one chosen distributor and lets the user filter them, edit the number of
 * units, and save or settle them. The chosen distributor drives everything: the rows loaded for it
 * pass through the filters, then through the limit on rendered rows, and finally get the user's
 * edits laid over them. The edits stay in `unidades`, apart from the rows of the org, so that
 * filtering and scrolling don't touch them. Saving and settling share one method, which checks
 * that there is something to send before it calls `unidades`.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { FilterButtonComponent } from '../../../components/basics/filter-button.component';
import { IconButtonComponent } from '../../../components/basics/icon-button.component';
import { InputModalComponent } from '../../../components/basics/input-modal/input-modal.component';
import { SelectInputNoTitleComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { AmountCellComponent } from '../../../components/basics/tables/amount-cell.component';
import { ListEndComponent } from '../../../components/basics/tables/list-end.component';
import { RenderedRows } from '../../../components/basics/tables/rendered-rows';
import { EmptyRowComponent } from '../../../components/basics/tables/empty-row.component';
import { informacionPolitica } from '../../../constants/pictures';
import { PicklistsService } from '../../../services/org/picklists.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { Stores } from '../../../services/screen/stores';
import { valueOrReload } from '../../../services/utils/value-or-reload';
import { fixNumber, getTotalSum, formatFreeUnits } from '../../../services/utils/numbers';
import { once } from '../../../services/utils/once';
import type { DistributorChoice } from '../distribuidores.service';
import { EleccionDistribuidorComponent } from '../eleccion-distribuidor.component';
import {
  FiltrarGastosDetailsModalComponent,
  noFiltros,
} from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { InfoExtraModalComponent } from '../info-extra-modal/info-extra-modal.component';
import { alcanceDe, clave, filtrarUnidades, importeDe, type UnidadesRegaladas } from './unidades';
import { UnidadesPorLiquidar } from './unidades-por-liquidar';

/**
 * "Unidades Regaladas" tab: products that distributors have given to points of sale free of charge. The user
 * decides how many units the Lumaro programme pays for.
 */
@Component({
  selector: 'app-unidades-regaladas',
  templateUrl: 'unidades-regaladas.component.html',
  styleUrls: ['../part.css', 'unidades-regaladas.component.css'],
  imports: [
    AmountCellComponent,
    EleccionDistribuidorComponent,
    EmptyRowComponent,
    FilterButtonComponent,
    IconButtonComponent,
    IonButton,
    ListEndComponent,
    SelectInputNoTitleComponent,
  ],
})
export class UnidadesRegaladasComponent {
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);

  protected readonly choice = signal<DistributorChoice | undefined>(undefined);
  /**
   * Gets the signal itself, not its current value. Field initializers run from top to bottom, so
   * `choice` must stay above this line.
   */
  protected readonly unidades = new UnidadesPorLiquidar(this.choice);

  /**
   * Filters that the user confirmed last, which are passed to the modal when it opens again.
   * Unlike `activeFilters`, they keep their value when another distributor is chosen.
   */
  private filtros = noFiltros;
  /** Filters that apply to the list. They are cleared when the user selects another distributor. */
  private readonly activeFilters = linkedSignal({
    source: this.choice,
    // Runs again when `choice` changes, which discards whatever `filtrarUd` has set since then.
    computation: () => noFiltros,
  });
  /**
   * Relies on each filter being a text or a list, because both have a `length`. With `meses:
   * ['01']` the length is 1, so the list counts as filtered.
   */
  protected readonly isFiltered = computed(() =>
    Object.values(this.activeFilters()).some(({ length }) => length),
  );
  /**
   * Filters the rows of the org without the user's edits. That gives the same result, because the
   * filters only look at the point of sale, the packaging and the month, whereas `openModal` only
   * edits the number of units.
   */
  private readonly matchingRows = computed(() =>
    filtrarUnidades(this.unidades.orgRows.value() ?? [], this.activeFilters()),
  );
  /**
   * Rows that are already rendered. Scrolling adds more. If a colleague settles some rows, the number of
   * rendered rows is not reset, so that the table doesn't jump back to its start.
   */
  protected readonly renderedRows = new RenderedRows(this.matchingRows, {
    source: () => [this.choice(), this.activeFilters()],
  });
  /**
   * Is a text only if the org has sent at least one row; otherwise it is 0 or `undefined`. With 21
   * rows of which 3 match, it says that 21 are settled and that the filter hides 18.
   */
  protected readonly alcance = computed(() => {
    const total = this.unidades.orgRows.value()?.length;
    return total && alcanceDe(total, this.matchingRows().length);
  });
  /**
   * Lays the edits over the rendered rows only, so an edit shows up here without changing the list
   * that is filtered.
   */
  protected readonly visibles = computed(() =>
    this.renderedRows.rows().map((row) => this.unidades.withChanges(row)),
  );
  /**
   * Adds up all rows that match the filters, including those that aren't rendered yet, so
   * scrolling doesn't change the totals.
   */
  protected readonly totals = computed(() => {
    const rows = this.matchingRows().map((orgRow) => {
      // The edits must be applied before `importeDe` runs, because the amount depends on the
      // edited units: 5 of 6 units at 432 € in total make 360 €.
      const row = this.unidades.withChanges(orgRow);
      return { ...row, importe: importeDe(row) };
    });
    // Returns a dash as long as there is no list. An empty list is truthy, so it is added up like
    // any other.
    const sumOf = (figure: keyof (typeof rows)[number]) =>
      this.unidades.orgRows.value() ? fixNumber(getTotalSum(rows, figure)) : '–';
    // `tarifaxUnidad` is already the price of all proposed units of a row, so it is added without
    // multiplying: 6 units for 432 € add 432.
    return {
      propuesto: sumOf('tarifaxUnidad'),
      importe: sumOf('importe'),
      propuestas: sumOf('unidadesRegaloOriginal'),
      unidades: sumOf('unidadesRegaloModif'),
    };
  });

  protected readonly unidadesSelect = inject(PicklistsService).of(
    'Lum_obj_unidadesRegaladasRappel__c',
    'Lum_fld_concepto__c',
  );
  /**
   * The template can only reach members of the component. Without the annotation, the type would
   * widen to `symbol`, which can't be used to read the key of a row.
   */
  protected readonly clave: typeof clave = clave;
  protected readonly importeDe = importeDe;
  protected readonly informacionPolitica = informacionPolitica;

  protected readonly formatUnits = formatFreeUnits;

  protected async filtrarUd(): Promise<void> {
    const filtros = await this.notifications.openModal(FiltrarGastosDetailsModalComponent, {
      filtros: this.filtros,
      pdvs: this.unidades.pdvs,
      envases: this.unidades.envases,
      hasMeses: true,
    });
    // If the modal returns nothing, both the list and the remembered filters stay as they are.
    if (!filtros) return;
    this.filtros = filtros;
    this.activeFilters.set(filtros);
  }

  protected async openModal(row: UnidadesRegaladas): Promise<void> {
    const units = await this.notifications.openModal(InputModalComponent, {
      title: 'Modificar Volumen Estimado',
      type: 'number',
      data: row.unidadesRegaloModif,
      clave: true,
      udOrg: row.unidadesRegaloOriginal,
    });
    // Stops if the modal returns nothing or an empty text, or if the number is the same as before.
    // The text "0" is truthy, so it gets past the first check.
    if (!units || Number(units) === row.unidadesRegaloModif) return;
    // Converts the input to a number, because the units are multiplied and added up later.
    this.unidades.change(row, { unidadesRegaloModif: Number(units) });
  }

  protected showUdDetails({ mesTrasmision, mesLiquidacion }: UnidadesRegaladas): void {
    void this.notifications.openModal(
      InfoExtraModalComponent,
      {
        mesTras: mesTrasmision,
        mesLiq: mesLiquidacion,
      },
      { isReadOnly: true },
    );
  }

  protected guardarUd(): Promise<void> {
    return this.send('guardar', 'Guardando unidades regaladas...', 'Se ha guardado correctamente');
  }

  protected guardarYLiquidarUd(): Promise<void> {
    return this.send(
      'liquidar',
      'Guardando y liquidando unidades regaladas...',
      'Se ha guardado y liquidado correctamente',
    );
  }

  /**
   * `verb` serves both as the name of the method of `unidades` to call and as the word in the
   * notices, so its values must match those method names.
   */
  private send(verb: 'guardar' | 'liquidar', loadingText: string, success: string): Promise<void> {
    return once(this, async () => {
      // Comes before the check of the list, so that a user who hasn't chosen a distributor is
      // asked to do so instead of reading that there are no units.
      if (!this.choice())
        return this.notifications.showToast(`Elija el distribuidor cuyas unidades quiere ${verb}.`);
      // The rows are only needed for the checks. Neither they nor the filters are passed on below,
      // so the filter doesn't limit what is sent.
      const rows = valueOrReload(this.unidades.orgRows);
      if (!rows) return;
      if (!rows.length)
        return this.notifications.showToast(`No hay unidades regaladas que ${verb}.`);
      // The success notice depends on the result of the call, so it appears only if that is
      // truthy.
      const isSent = await this.loading.during(loadingText, () =>
        this.stores.whileSaving(() => this.unidades[verb]()),
      );
      if (isSent) await this.notifications.showToast(success);
    });
  }
}
