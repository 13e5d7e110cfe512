import { Component, computed, inject, input, untracked, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { developerNames } from '../../../constants/codes';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { passesFlagFilter, validationField } from '../../../services/utils/account-filters';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { AccountSearchComponent, maxRows } from '../account-search/account-search.component';
import { AccountItemSelecComponent } from './account-item-selec.component';

/** Row that can be selected: a point of sale, or another option of the caller. */
export interface Choice {
  id: string;
  name: string;
  selected: boolean;
  account?: Account;
}

/** Selection of any number of points of sale or other options. Closes with all rows, selected or not. */
@Component({
  selector: 'page-select-accounts',
  templateUrl: 'select-accounts.page.html',
  styleUrl: '../../basics/dialog/step.css',
  imports: [AccountItemSelecComponent, AccountSearchComponent, DialogComponent, IonButton],
})
export class SelectsAccountPage extends OverlayDirective<Choice[]> {
  /** IDs of the points of sale that are selected at the start. */
  readonly accounts = input<string[]>([]);
  /** Options to offer instead of the points of sale. */
  readonly booleanosCustom = input<Choice[]>();
  readonly title = input('Seleccionar PdVs');
  /** Whether to offer the filter for points of sale that are selected for a route. */
  readonly isRuta = input(false);

  private readonly accountStore = inject(AccountDataService);
  private readonly search = viewChild.required(AccountSearchComponent);

  /** Points of sale when the dialog opens. Refreshing them after a save would reset the selection. */
  protected readonly outlets = computed(() => {
    if (this.booleanosCustom()) return [];
    return untracked(() => {
      const type = this.accountStore.recordTypeIdOf(developerNames.account.Pdv);
      return this.accountStore.getAccountsByRecordType(type);
    });
  });
  /**
   * Rows to select from. They are copies, so that the caller's options don't change before the dialog closes.
   */
  protected readonly choices = computed<Choice[]>(() => {
    const selectedIds = new Set(this.accounts());
    return (
      this.booleanosCustom()?.map((option) => ({ ...option })) ??
      this.outlets().map((account) => ({
        id: account.Id,
        name: account.Name,
        selected: selectedIds.has(account.Id),
        account,
      }))
    );
  });
  /** Reason why the list is empty. */
  protected readonly emptyMessage = computed(() => {
    if (this.booleanosCustom()) return 'No hay resultados. Cambie la búsqueda.';
    return this.outlets().length
      ? 'No hay resultados. Cambie la búsqueda o los filtros.'
      : 'No tiene cuentas asignadas.';
  });
  protected readonly choicesFiltered = computed(() => {
    const { accountsFiltered, filtros, inputSearchbar } = this.search();
    const matchingAccounts = new Set(accountsFiltered());
    return this.choices()
      .filter(({ account, name, selected }) =>
        account
          ? matchingAccounts.has(account) && passesFlagFilter(selected, filtros().ruta)
          : validationField(name, inputSearchbar()),
      )
      .slice(0, maxRows);
  });
}
