import { Component, computed, inject, input, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { activityKindOf } from '../../../../constants/activity-kinds';
import { developerNames } from '../../../../constants/codes';
import type { StoreName } from '../../../../constants/store-names';
import type { Account } from '../../../../models/account';
import type { RecordType, User } from '../../../../models/organisation';
import type { RutaPdv } from '../../../../models/route';
import { AccountDataService } from '../../../../services/data/account-data.service';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../../services/data/record-type-data.service';
import { UserDataService } from '../../../../services/data/user-data.service';
import { validationField } from '../../../../services/utils/account-filters';
import { AccountSearchComponent } from '../../../accounts/account-search/account-search.component';
import {
  maxRows,
  SearchLimitComponent,
} from '../../../accounts/account-search/search-limit.component';
import { DialogComponent } from '../../../basics/dialog/dialog.component';
import { ItemInputComponent } from '../../../basics/inputs/item-input.component';
import { WhenReadDirective } from '../../../basics/when-read.directive';

interface List {
  /** Downloads that contain the accounts or sales managers from which the user chooses. */
  stores: StoreName[];
  /** Text that is shown if the user has no accounts or sales managers to choose from. */
  emptyMessage: string;
}

const outletList: List = { stores: ['accounts'], emptyMessage: 'No tiene cuentas asignadas.' };
const otherLists: Record<string, List> = {
  [developerNames.account.Distribuidor]: {
    stores: ['accounts', 'distribuidoresGCC'],
    emptyMessage: 'No tiene distribuidores asignados.',
  },
  User: { stores: ['userRole'], emptyMessage: 'No tiene gestores comerciales a su cargo.' },
};

/**
 * Wizard step for choosing the point of sale, distributor or sales manager of an activity. The parent
 * component decides what happens with the choice.
 */
@Component({
  selector: 'page-select-account',
  templateUrl: 'select-account.page.html',
  styleUrl: '../../../basics/dialog/step.css',
  imports: [
    AccountSearchComponent,
    DialogComponent,
    ItemInputComponent,
    SearchLimitComponent,
    TranslatePipe,
    WhenReadDirective,
  ],
})
export class SelectAccountPage {
  /** Type of the activity. Without a type, the user chooses a point of sale. */
  readonly visitType = input<RecordType>();
  readonly isCaseView = input(false);
  /**
   * Visit of a weekly route whose point of sale the user wants to replace. The list starts with the current
   * point of sale.
   */
  readonly linea = input<RutaPdv>();
  /** Whether the user can go back to a previous step of the wizard. */
  readonly hasPreviousStep = input(false);
  readonly accountSelected = output<Account>();
  readonly userSelected = output<User>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly accountStore = inject(AccountDataService);
  private readonly isPromoter = inject(ProfileDataService).isPro;
  private readonly users = inject(UserDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly search = viewChild.required(AccountSearchComponent);

  private readonly type = computed(
    () =>
      this.visitType() ??
      this.recordTypes.getRecordTypeByDeveloperName('Velmo_rt_visitaPdv', 'Event'),
  );
  private readonly party = computed(() => activityKindOf(this.type()?.DeveloperName).party);
  protected readonly list = computed(() => otherLists[this.party()?.list ?? ''] ?? outletList);
  protected readonly isPdvSearchbar = computed(
    () => this.party()?.list === developerNames.account.Pdv,
  );
  protected readonly title = computed(() =>
    this.isCaseView() ? 'addActivity.selectAccount.titleCaseView' : (this.party()?.title ?? ''),
  );
  /**
   * Initial value of the filter "Desarrollo de botella". Promoters look after only points of sale with the
   * mark "Desarrollo de botella".
   */
  protected readonly checkDesBotella = computed(() =>
    this.isPromoter ? (this.isPdvSearchbar() ? 'Si' : 'No') : '',
  );

  private readonly accountsOfType = computed(() =>
    this.accountStore.getAccountsByRecordType(
      this.accountStore.recordTypeIdOf(this.party()?.list ?? ''),
    ),
  );
  private readonly isVirtual = computed(
    () => this.type()?.DeveloperName === developerNames.event.Velmo_rt_visitaTelematica,
  );
  protected readonly accounts = computed(() => {
    const accounts = this.accountsOfType().filter(
      ({ Velmo_fld_visitaVirtual__c }) => !this.isVirtual() || Velmo_fld_visitaVirtual__c,
    );
    const currentAccount = accounts.find(({ Id }) => Id === this.linea()?.pdv);
    return currentAccount
      ? [currentAccount, ...accounts.filter((account) => account !== currentAccount)]
      : accounts;
  });
  protected readonly matches = computed(() => this.search().accountsFiltered());
  protected readonly accountsFiltered = computed(() => this.matches().slice(0, maxRows));
  private readonly managers = computed(() =>
    this.party()?.list === 'User' ? this.users.getChildUsers() : [],
  );
  protected readonly usersFiltered = computed(() =>
    this.managers().filter(({ FirstName }) =>
      validationField(FirstName, this.search().inputSearchbar()),
    ),
  );
  /** Message that explains why the list of accounts or sales managers is empty. */
  protected readonly emptyMessage = computed(() => {
    if (this.managers().length) return 'No hay resultados. Cambie la búsqueda.';
    if (this.accounts().length) return 'No hay resultados. Cambie la búsqueda o los filtros.';
    return this.isVirtual() && this.accountsOfType().length
      ? 'Ninguna de sus cuentas admite visitas virtuales.'
      : this.list().emptyMessage;
  });
}
