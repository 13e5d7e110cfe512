/*
 * Lets the user split the amount of the selected expense over products, by hand, through a
 * calculation in the org, or by adding products. `ExpenseDistribution` holds the lines and their
 * unsaved changes, and `ExpenseRows` derives from them what the table shows. Each edit hands the
 * complete list of lines to `distribution.change`, and the table follows through signals. Saving
 * and sending both pass through `submitIfValid`, which checks the total first and afterwards
 * brings the rows, the state label or the open tab up to date.
 */
import { Component, type ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { IonButton, IonCheckbox } from '@ionic/angular';
import { FilterButtonComponent } from '../../../../components/basics/filter-button.component';
import { IconButtonComponent } from '../../../../components/basics/icon-button.component';
import { InputModalComponent } from '../../../../components/basics/input-modal/input-modal.component';
import { optionsOf } from '../../../../components/basics/inputs/select-input/select-option';
import { AmountCellComponent } from '../../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
import { createEndScroller } from '../../../../components/basics/tables/end-scroller';
import { btnSpinnerFormDesplegar, iconCruzVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { productOfLine } from '../../../../models/product';
import { distributorChoices } from '../../../../models/resegmentation';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { GastoExcepcionalDetalleDataService } from '../../../../services/programme/gasto-excepcional-detalle-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import {
  fixNumber,
  fixNumberNumber,
  formatEuros,
  formatWhole,
} from '../../../../services/utils/numbers';
import { once } from '../../../../services/utils/once';
import { getLabelByPicklistValue } from '../../../../services/utils/picklists';
import { AccountDetailsService } from '../../account-details.service';
import { AddSkuModalComponent } from '../add-sku-modal/add-sku-modal.component';
import { FiltrarGastoModalComponent } from '../filtrar-gasto-modal/filtrar-gasto-modal.component';
import { LumaroPage } from '../lumaro-tabs';
import { ExpenseRows } from './expense-rows';
import { linesOfPack, validationErrorOf, totalOf, withShares } from './expense-shares';
import { ExpenseDistribution } from './expense-distribution';

/** Page on which the user divides the amount of an exceptional expense among products. */
@Component({
  selector: 'page-account-gastos-detalle',
  templateUrl: 'account-gastos-detalle.page.html',
  styleUrl: 'account-gastos-detalle.page.css',
  host: { class: 'full-height' },
  imports: [
    AmountCellComponent,
    EmptyRowComponent,
    FilterButtonComponent,
    IconButtonComponent,
    IonButton,
    IonCheckbox,
  ],
})
export class AccountGastosDetallePage {
  readonly account = input.required<Account>();

  protected readonly details = inject(AccountDetailsService);
  private readonly data = inject(GastoExcepcionalDetalleDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);
  private readonly webview = inject(WebviewService);
  private readonly states = inject(PicklistsService).of(
    'Lum_obj_gastosExcepcionales__c',
    'Lum_fld_estado__c',
  );

  private readonly table = viewChild.required<ElementRef<HTMLElement>>('table');
  private readonly scrollToEnd = createEndScroller(this.table);

  /**
   * Has to be set in `AccountDetailsService` before this page is created, because the next field
   * already reads from it. `ExpenseDistribution` writes a new state into this same object, so
   * `gasto.estado` is current after a submit.
   */
  protected readonly gasto = this.details.gastoSelected!;
  protected readonly fecha = this.dates.formatDateToTables(this.gasto.fechaAprobacion);
  protected readonly verEstado = signal(false);

  /**
   * Gets `account` as a function and not its value: a required input has no value yet while the
   * fields are initialized. The rows below read the lines of this object, so it must be created
   * first.
   */
  protected readonly distribution = new ExpenseDistribution(this.gasto, this.account);
  protected readonly rows = new ExpenseRows(this.distribution.lines);
  /**
   * Whether the org can divide the expense among the products by itself. If it can't, the user can add
   * products by hand.
   */
  protected readonly volumReales = signal(true);

  /**
   * The template can only reach members of the class, so imported pictures and functions are
   * exposed as fields.
   */
  protected readonly btnSpinnerFormDesplegar = btnSpinnerFormDesplegar;
  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly fixNumber = fixNumber;
  protected readonly formatEuros = formatEuros;

  protected sumOf(field: 'repartoOriginal' | 'repartoModif'): string {
    // Until the lines are downloaded, `lines` is empty and the sum would look like a real 0, so a
    // dash is shown. The sum covers visible rows only; with a pack filter it can be lower than the
    // total that `submitIfValid` checks.
    return this.distribution.orgData.value()
      ? formatWhole(totalOf(this.rows.visibleRows(), field))
      : '–';
  }

  protected async filtrarSkuGastosExcepcionales(): Promise<void> {
    // An empty pack matches every line, so the dialog offers the packs of all products, even while
    // a filter hides some. Products without a pack are left out, and the `Set` removes duplicates.
    const packs = linesOfPack(this.distribution.lines(), '').map(
      ({ envaseProducto }) => envaseProducto,
    );
    const filtros = await this.notifications.openModal(FiltrarGastoModalComponent, {
      type: 1,
      filtros: { tipoEnvase: this.rows.pack() },
      tipoEnvaseSelect: optionsOf(...new Set(packs.filter(Boolean))),
    });
    // Without a result the current filter stays. A result without a pack becomes '', which shows
    // all products again. Rebuilding also clears the selection.
    if (filtros) this.rows.rebuild(filtros.tipoEnvase ?? '');
  }

  /**
   * Lets the user edit the share of a product. The dialog shows the share without its cents. Closing the
   * dialog applies the displayed number, even if the user has not changed it. An empty field changes nothing.
   */
  protected async openModal({ idProducto, repartoModif }: GastoExcepcionalDetalle): Promise<void> {
    const enteredShare = await this.notifications.openModal(InputModalComponent, {
      title: 'Editar Reparto',
      type: 'number',
      data: fixNumberNumber(repartoModif),
    });
    // `Number('')` is 0, so without this check an emptied field would set the share to 0 €.
    if (enteredShare === undefined || enteredShare === '') return;
    const share = Number(enteredShare);
    // Lines are matched by product, because those the user has just added all have the same empty
    // `id`. The list must be complete, including hidden rows, since `change` compares it with the
    // downloaded lines to find what is unsaved.
    this.distribution.change(
      this.distribution
        .lines()
        .map((line) => (line.idProducto === idProducto ? { ...line, repartoModif: share } : line)),
    );
  }

  protected repartoAutomatico(): Promise<void> {
    return once(this, async () => {
      const calculatedLines = await this.data.repartoAutomatico(
        this.gasto.id,
        this.rows.selectedRows(),
      );
      // No result leaves everything as it was, whereas an empty list means that nothing could be
      // calculated and opens the way to adding products by hand.
      if (!calculatedLines) return;
      if (calculatedLines.length) {
        // Goes over all lines, not just the selected ones: a product for which the org returns no
        // share gets 0 €.
        this.distribution.change(withShares(this.distribution.lines(), calculatedLines));
        this.rows.rebuild();
        return;
      }
      this.volumReales.set(false);
      await this.notifications.showAlertAceptar(
        'Aviso',
        'No se ha podido recuperar ninguna información. Por favor, añada un SKU manualmente.',
      );
    });
  }

  protected async addSku(): Promise<void> {
    if (!this.webview.isOnline()) return;
    const selection = await this.notifications.openModal(AddSkuModalComponent, {
      type: 2,
      distribuidorSelect: distributorChoices([this.gasto]),
      listadoSku: this.distribution.lines(),
    });
    if (!selection) return;
    const { producto, volumen } = selection;
    // The product has no ID until the org has saved it, and no share until the user enters one.
    const line = {
      id: '',
      ...productOfLine(producto),
      volumenAc: volumen ?? 0,
    };
    // Marks the product as added, so that its row stays at the end of the table even if the pack
    // filter would hide it.
    this.rows.append(line);
    this.distribution.change([...this.distribution.lines(), line]);
    this.scrollToEnd();
  }

  protected guardarReparto(): Promise<void> {
    return this.submitIfValid(() => this.distribution.save());
  }

  protected enviarReparto(): Promise<void> {
    // `send` saves the shares itself first, so the user needn't save before sending.
    return this.submitIfValid(() => this.distribution.send());
  }

  protected volver(): void {
    this.details.tabSelectedLumaro.set(LumaroPage.gastosExcepcionales);
    this.details.segmentSelected.set('lumaro');
  }

  /**
   * Calls `submit` if the shares of the products add up to the amount of the expense. Otherwise tells the
   * user. Products that the filter hides are counted and sent as well.
   */
  private submitIfValid(submit: () => Promise<boolean>): Promise<void> {
    return once(this, async () => {
      const validationError = validationErrorOf(this.distribution.lines(), this.gasto.importe);
      if (validationError) {
        await this.notifications.showAlertAceptar('Aviso', validationError);
        return;
      }
      // If the submit fails, the rows keep their selection, and added products stay at the end.
      if (await submit()) this.rows.rebuild();
      // `submit` sets `isDeleted` while it runs, so this can only be checked afterwards. There is
      // nothing left to show for a deleted expense.
      if (this.distribution.isDeleted) return this.volver();
      // Also needed after a failed submit: it may have failed because a colleague has already sent
      // the expense, and then `gasto.estado` has changed.
      this.details.gastoEstadoLabel = getLabelByPicklistValue(this.gasto.estado, this.states());
    });
  }
}
