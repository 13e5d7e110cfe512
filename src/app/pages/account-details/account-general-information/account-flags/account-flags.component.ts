import { Component, computed, inject, input } from '@angular/core';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import { SwitchComponent } from '../../../../components/basics/switch.component';
import type { Account } from '../../../../models/account';
import { AccountEditsService } from '../../../../services/accounts/account-edits/account-edits.service';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';

const dates = [
  { field: 'KX_fld_desarrolloDesde__c', title: 'Desarrollo de botella desde' },
  { field: 'KX_fld_desarrolloHasta__c', title: 'Desarrollo de botella hasta' },
] as const;

/**
 * Flags of an account, such as virtual visits. Each flag is a button, and a tap on it changes the flag. The
 * Ionic toggle inside the button only shows the state: the user can't operate the toggle itself.
 */
@Component({
  selector: 'app-account-flags',
  templateUrl: 'account-flags.component.html',
  styleUrl: 'account-flags.component.css',
  host: { class: 'card' },
  imports: [DateInputComponent, SwitchComponent],
})
export class AccountFlagsComponent {
  readonly account = input.required<Account>();

  private readonly accounts = inject(AccountDataService);
  private readonly profiles = inject(ProfileDataService);
  protected readonly dateUtils = inject(DateUtilsService);
  protected readonly edits = inject(AccountEditsService);

  private readonly isPdv = computed(() => this.accounts.isPdv(this.account()));
  protected readonly switches = computed(() => {
    const isPdv = this.isPdv();
    return [
      {
        field: 'Velmo_fld_visitaVirtual__c' as const,
        title: 'Visita virtual',
        isVisible: isPdv && this.profiles.isGCA,
      },
      { field: 'KX_fld_bloqueado__c' as const, title: 'Marcado para baja', isVisible: true },
      { field: 'KX_fld_desarrollo__c' as const, title: 'Desarrollo de botella', isVisible: isPdv },
    ].filter(({ isVisible }) => isVisible);
  });
  protected readonly dates = computed(() => (this.isPdv() ? dates : []));
  /**
   * Whether the user can change the dates of the bottle development ("Desarrollo de botella"). Only promoters
   * can.
   */
  protected readonly canChangeDates = this.profiles.isPro;
}
