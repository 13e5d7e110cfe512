import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { EliminarModalComponent } from '../../../../components/basics/eliminar-modal/eliminar-modal.component';
import { FilterButtonComponent } from '../../../../components/basics/filter-button.component';
import { IconButtonComponent } from '../../../../components/basics/icon-button.component';
import { AmountCellComponent } from '../../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
import {
  iconBorrarGris,
  iconCruzVerde,
  iconoPoliticaAceptada,
} from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { ExpenseState, type ListedExpense } from '../../../../models/expense';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { ExpenseDrafts } from '../../../../services/programme/expense-drafts';
import { GastoExcepcionalDataService } from '../../../../services/programme/gasto-excepcional-data.service';
import { SavingService } from '../../../../services/saving/saving.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { WebviewService } from '../../../../services/screen/webview.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { withReason } from '../../../../services/utils/messages';
import { formatEuros } from '../../../../services/utils/numbers';
import { once } from '../../../../services/utils/once';
import { reloadAfterChanges } from '../../../../services/utils/reload-after-changes';
import { getLabelByPicklistValue } from '../../../../services/utils/picklists';
import { AccountDetailsService } from '../../account-details.service';
import { ExpenseShareDrafts } from '../account-gastos-detalle/expense-share-drafts';
import {
  FiltrarGastoModalComponent,
  type FiltrosGasto,
} from '../filtrar-gasto-modal/filtrar-gasto-modal.component';
import { AddGastoModalComponent } from './add-gasto-modal/add-gasto-modal.component';
import { gastosFiltrados } from './gastos-filtrados';

const object = 'Lum_obj_gastosExcepcionales__c';

/**
 * "Gastos Extraordinarios" section of the Lumaro tab: exceptional expenses, which the Lumaro programme pays
 * to an account in addition to its discounts.
 */
@Component({
  selector: 'page-account-gastos',
  templateUrl: 'account-gastos.page.html',
  styleUrl: 'account-gastos.page.css',
  host: { class: 'full-height' },
  imports: [
    AmountCellComponent,
    EmptyRowComponent,
    FilterButtonComponent,
    IconButtonComponent,
    IonButton,
  ],
})
export class AccountGastosPage {
  readonly account = input.required<Account>();

  private readonly accounts = inject(AccountDataService);
  private readonly drafts = inject(ExpenseDrafts);
  private readonly shareDrafts = inject(ExpenseShareDrafts);
  private readonly details = inject(AccountDetailsService);
  private readonly gastos = inject(GastoExcepcionalDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly saving = inject(SavingService);
  private readonly stores = inject(Stores);
  private readonly webview = inject(WebviewService);

  protected readonly pictures = {
    iconBorrarGris,
    iconCruzVerde,
    iconoPoliticaAceptada,
  };
  protected readonly dates = inject(DateUtilsService);
  protected readonly ExpenseState = ExpenseState;
  protected readonly formatEuros = formatEuros;
  protected readonly labelOf = getLabelByPicklistValue;
  protected readonly conceptoSelect = this.picklist('Lum_fld_concepto__c');
  protected readonly estadoSelect = this.picklist('Lum_fld_estado__c');
  private readonly tipoGastoSelect = this.picklist('Lum_fld_tipoGasto__c');

  private readonly tipoCuenta = computed(() =>
    this.accounts.getAccountType(this.account().RecordTypeId),
  );
  protected readonly allGastos = resource({
    params: () => ({ id: this.account().Id, tipo: this.tipoCuenta() }),
    loader: async ({ params: { id, tipo }, abortSignal }) => {
      const gastos = await this.gastos.getListadoGastos(id, tipo, abortSignal);
      if (gastos) this.shareDrafts.forgetDeleted(id, gastos);
      return gastos === null ? [] : gastos;
    },
  });
  /** Filters that the user has selected most recently. */
  private filtros: FiltrosGasto = {};
  /**
   * Filters of the displayed list. Empty after the user has deleted an expense, until the user filters the
   * list again or adds an expense.
   */
  private readonly appliedFilters = signal<FiltrosGasto>({});
  protected readonly isFiltered = computed(() =>
    Object.values(this.appliedFilters()).some(Boolean),
  );
  protected readonly visibles = computed(() =>
    gastosFiltrados(this.allGastos.value() ?? [], this.appliedFilters()),
  );

  constructor() {
    reloadAfterChanges(this.allGastos, this.gastos.changeCount);
  }

  protected goToDetalle(gasto: ListedExpense): void {
    this.details.gastoConceptoLabel = this.labelOf(gasto.concepto, this.conceptoSelect());
    this.details.gastoEstadoLabel = this.labelOf(gasto.estado, this.estadoSelect());
    this.details.tipoGastoLabel = this.labelOf(gasto.tipoGasto, this.tipoGastoSelect());
    this.details.gastoSelected = gasto;
    this.details.segmentSelected.set('lumaro-gastos-detalle');
  }

  protected addGastoExcepcional(): Promise<void> {
    return once(this, async () => {
      const accountId = this.account().Id;
      const tipoCuenta = this.tipoCuenta();
      // In a browser, the user can return here while an expense is still being sent. Wait for the message about it
      // instead of opening a new form.
      if (this.stores.isBeingSaved(this.drafts.ofAccount(accountId)))
        return this.loading.during('Guardando...', () => this.stores.waitForSaves());
      if (this.drafts.isUnconfirmed(accountId)) {
        const list = await this.gastos.getListadoGastos(accountId, tipoCuenta);
        if (list === undefined) return;
        if (list) this.allGastos.set(list);
      }
      const inputs = { accountId, tipoCuenta };
      if (!(await this.notifications.openModal(AddGastoModalComponent, inputs))) return;
      this.appliedFilters.set(this.filtros);
      this.gastos.noteChange();
    });
  }

  protected async filtrarGastosExcepcionales(): Promise<void> {
    const filtros = await this.notifications.openModal(FiltrarGastoModalComponent, {
      filtros: this.filtros,
    });
    if (!filtros) return;
    this.filtros = filtros;
    this.appliedFilters.set(filtros);
  }

  protected eliminarGastoExcepcional(gasto: ListedExpense): Promise<void> {
    return once(this, async () => {
      const isConfirmed = await this.notifications.openModal(
        EliminarModalComponent,
        {
          titulo: 'Eliminar Gasto Excepcional',
          subtitulo: 'Estas seguro de eliminar este gasto excepcional.',
        },
        { isReadOnly: true },
      );
      if (!isConfirmed) return;
      void this.notifications.showToast('Borrando...', { isInProgress: true });
      if (!(await this.eliminar(gasto.id))) return;
      this.shareDrafts.forget(gasto.id);
      this.allGastos.update((gastos) => gastos?.filter((one) => one !== gasto));
      await this.notifications.showAlertAceptar(
        'Borrado',
        'El gasto excepcional se ha borrado correctamente.',
      );
      this.appliedFilters.set({});
      this.gastos.noteChange();
    });
  }

  /** Deletes an expense. Returns whether that has succeeded, and tells the user if not. */
  private async eliminar(Id: string): Promise<boolean> {
    const showError = (failure?: unknown) =>
      this.notifications.showToast(withReason('No se ha podido borrar', failure));
    if (this.webview.isOnline()) return this.saving.delete(object, { Id }, showError);
    await showError();
    return false;
  }

  private picklist(field: string) {
    return this.picklists.of(object, field);
  }
}
