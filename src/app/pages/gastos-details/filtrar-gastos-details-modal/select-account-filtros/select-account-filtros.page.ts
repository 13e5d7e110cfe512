import { Component, computed, inject, input, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { AccountSearchComponent } from '../../../../components/accounts/account-search/account-search.component';
import {
  maxRows,
  SearchLimitComponent,
} from '../../../../components/accounts/account-search/search-limit.component';
import { CustomPopoverComponent } from '../../../../components/basics/custom-popover/custom-popover.component';
import { DialogComponent } from '../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../components/basics/dialog/overlay.directive';
import { IconButtonComponent } from '../../../../components/basics/icon-button.component';
import { informacionPolitica } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { codeAndTownOf } from '../../../../models/account-facts';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { validationField } from '../../../../services/utils/account-filters';
import type { FilterChoice } from '../../filter-choices';

/**
 * Dialog to search for the point of sale by which a list is filtered. Closes with the customer code of the
 * selected point of sale, or with undefined if the user cancels.
 */
@Component({
  selector: 'page-select-account-filtros',
  templateUrl: 'select-account-filtros.page.html',
  styleUrls: ['../../../../components/basics/dialog/step.css', 'select-account-filtros.page.css'],
  imports: [
    AccountSearchComponent,
    DialogComponent,
    IconButtonComponent,
    IonButton,
    SearchLimitComponent,
  ],
})
export class SelectAccountFiltrosPage extends OverlayDirective<string> {
  readonly acc = input<FilterChoice[]>([]);

  private readonly accounts = inject(AccountDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly search = viewChild.required(AccountSearchComponent);

  protected readonly informacionPolitica = informacionPolitica;
  protected readonly matches = computed(() =>
    this.acc().filter(({ nombre }) => validationField(nombre, this.search().inputSearchbar())),
  );
  protected readonly matchingPdvs = computed(() =>
    this.matches()
      .slice(0, maxRows)
      .map((pdv) => {
        const account = this.accountOf(pdv.id);
        return { ...pdv, account, place: codeAndTownOf(account) || pdv.id };
      }),
  );

  protected showAccountInformation(account: Account): void {
    void this.notifications.openPopover(CustomPopoverComponent, { type: 0, account });
  }

  /** Returns the account with this customer code, or undefined if it isn't on the tablet. */
  private accountOf(codigo: string): Account | undefined {
    const account = this.accounts.getAccountByIdCRM(codigo);
    return account && this.accounts.isPdv(account) ? account : undefined;
  }
}
