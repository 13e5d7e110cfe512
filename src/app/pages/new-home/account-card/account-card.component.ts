import { Component, computed, inject, input } from '@angular/core';
import { IconButtonComponent } from '../../../components/basics/icon-button.component';
import { ActivityWizardService } from '../../../components/visits/add-activity-modal/activity-wizard.service';
import { developerNames } from '../../../constants/codes';
import {
  icnFlechaNegativo,
  icnFlechaPositivo,
  informacionPolitica,
} from '../../../constants/pictures';
import type { homeAccount } from '../../../models/home-account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { figureOf } from '../home-rows';
import { InfoModalComponent } from '../info-modal/info-modal.component';

const { Distribuidor } = developerNames.account;

/**
 * Card of an account on the home page. For a point of sale, it includes sales figures. A tap on the card
 * opens the account. The information button opens a dialog with further actions.
 */
@Component({
  selector: 'app-account-card',
  templateUrl: 'account-card.component.html',
  styleUrl: 'account-card.component.css',
  imports: [IconButtonComponent],
})
export class AccountCardComponent {
  readonly account = input.required<homeAccount>();
  /** Whether the card is in the tab "Mi Semana", in which the user can't mark accounts as duplicates. */
  readonly semana = input(false);

  private readonly accounts = inject(AccountDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly screens = inject(ScreensService);
  private readonly wizard = inject(ActivityWizardService);

  protected readonly pictures = { icnFlechaNegativo, icnFlechaPositivo, informacionPolitica };
  protected readonly figureOf = figureOf;
  private readonly type = computed(() => this.accounts.getAccountType(this.account().recordTypeId));
  protected readonly isDistributor = computed(() => this.type() === Distribuidor);

  protected goToAccount(): void {
    this.screens.openAccount(this.account().id);
  }

  protected async extraInfo(): Promise<void> {
    const row = this.account();
    const account = this.accounts.getAccountById(row.id);
    if (!account) return;
    const action = await this.notifications.openModal(
      InfoModalComponent,
      {
        account,
        semana: this.semana(),
      },
      { isReadOnly: true },
    );
    if (action === 'deduplicado') row.value = !row.value;
    if (action === 'activity') await this.wizard.planFor(account, 'home');
  }
}
