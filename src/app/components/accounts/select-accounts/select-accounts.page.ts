import { Component, computed, inject, input, untracked, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { developerNames } from '../../../constants/codes';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { agrees, validationField } from '../../../services/utils/account-filters';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { AccountSearchComponent, mostRows } from '../account-search/account-search.component';
import { AccountItemSelecComponent } from './account-item-selec.component';

/** What can be ticked: a point of sale, or an option of the opener's own. */
export interface Choice {
  id: string;
  name: string;
  selected: boolean;
  account?: Account;
}

/** Ticks any number of points of sale or options. It closes with the whole list, ticked or not. */
@Component({
  selector: 'page-select-accounts',
  templateUrl: 'select-accounts.page.html',
  styleUrl: '../../basics/dialog/step.css',
  imports: [AccountItemSelecComponent, AccountSearchComponent, DialogComponent, IonButton],
})
export class SelectsAccountPage extends OverlayDirective<Choice[]> {
  /** Ids of the points of sale that are ticked at first. */
  readonly accounts = input<string[]>([]);
  /** Options that take the place of the points of sale. */
  readonly booleanosCustom = input<Choice[]>();
  readonly title = input('Seleccionar PdVs');
  /** Offers the filter for what is ticked. */
  readonly isRuta = input(false);

  private readonly accountStore = inject(AccountDataService);
  private readonly search = viewChild.required(AccountSearchComponent);

  /** As they are when the dialog opens: what is ticked stays, whatever is saved meanwhile. */
  protected readonly outlets = computed(() => {
    if (this.booleanosCustom()) return [];
    return untracked(() => {
      const type = this.accountStore.typeId(developerNames.account.Pdv);
      return this.accountStore.getAccountsByRecordType(type);
    });
  });
  /** Copies: the opener's own stay as they are until it gets these. */
  protected readonly choices = computed<Choice[]>(() => {
    const ticked = new Set(this.accounts());
    return (
      this.booleanosCustom()?.map((option) => ({ ...option })) ??
      this.outlets().map((account) => ({
        id: account.Id,
        name: account.Name,
        selected: ticked.has(account.Id),
        account,
      }))
    );
  });
  /** Why no choices are shown. */
  protected readonly empty = computed(() => {
    if (this.booleanosCustom()) return 'No hay resultados. Cambie la búsqueda.';
    return this.outlets().length
      ? 'No hay resultados. Cambie la búsqueda o los filtros.'
      : 'No tiene cuentas asignadas.';
  });
  protected readonly choicesFiltered = computed(() => {
    const { accountsFiltered, filtros, inputSearchbar } = this.search();
    const found = new Set(accountsFiltered());
    return this.choices()
      .filter(({ account, name, selected }) =>
        account
          ? found.has(account) && agrees(selected, filtros().ruta)
          : validationField(name, inputSearchbar()),
      )
      .slice(0, mostRows);
  });
}
