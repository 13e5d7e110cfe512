import { Component, computed, inject, input, untracked, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { developerNames } from '../../../constants/codes';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { passesFlagFilter, validationField } from '../../../services/utils/account-filters';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { AccountSearchComponent } from '../account-search/account-search.component';
import { maxRows, SearchLimitComponent } from '../account-search/search-limit.component';
import { AccountItemSelecComponent } from './account-item-selec.component';

/** A row that the user can select: a point of sale, or another option that the caller has passed. */
export interface Choice {
  id: string;
  name: string;
  selected: boolean;
  account?: Account;
}

/**
 * Dialog in which the user selects several points of sale or other options. It returns all of them, each with
 * whether it is selected.
 */
@Component({
  selector: 'page-select-accounts',
  templateUrl: 'select-accounts.page.html',
  styleUrl: '../../basics/dialog/step.css',
  imports: [
    AccountItemSelecComponent,
    AccountSearchComponent,
    DialogComponent,
    IonButton,
    SearchLimitComponent,
  ],
})
export class SelectsAccountPage extends OverlayDirective<Choice[]> {
  /** IDs of the points of sale that are already selected when the dialog opens. */
  readonly accounts = input<string[]>([]);
  /** Options to show instead of points of sale. */
  readonly booleanosCustom = input<Choice[]>();
  readonly title = input('Seleccionar PdVs');
  /**
   * Whether the user selects points of sale for a route. They can then filter the list by whether a point of
   * sale is already selected.
   */
  readonly isRuta = input(false);

  private readonly accountStore = inject(AccountDataService);
  private readonly search = viewChild.required(AccountSearchComponent);

  /**
   * Points of sale at the moment when the dialog opens. The list doesn't change later, because a new list
   * would reset the user's selection.
   */
  protected readonly outlets = computed(() => {
    if (this.booleanosCustom()) return [];
    return untracked(() => {
      const type = this.accountStore.recordTypeIdOf(developerNames.account.Pdv);
      return this.accountStore.getAccountsByRecordType(type);
    });
  });
  /**
   * Rows to select from. They are copies, because the caller's objects must not change while the dialog is
   * open.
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
  /** Text that is shown if the list has no rows. It says why. */
  protected readonly emptyMessage = computed(() => {
    if (this.booleanosCustom()) return 'No hay resultados. Cambie la búsqueda.';
    return this.outlets().length
      ? 'No hay resultados. Cambie la búsqueda o los filtros.'
      : 'No tiene cuentas asignadas.';
  });
  protected readonly matches = computed(() => {
    const { accountsFiltered, filtros, inputSearchbar } = this.search();
    const matchingAccounts = new Set(accountsFiltered());
    return this.choices().filter(({ account, name, selected }) =>
      account
        ? matchingAccounts.has(account) && passesFlagFilter(selected, filtros().ruta)
        : validationField(name, inputSearchbar()),
    );
  });
  protected readonly choicesFiltered = computed(() => this.matches().slice(0, maxRows));
}
