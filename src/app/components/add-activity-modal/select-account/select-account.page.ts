import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { developerNames } from '../../../constants/codes';
import type { Account } from '../../../models/account';
import { accountFacts } from '../../../models/account-facts';
import { noAccountFilters, type AccountFilters } from '../../../models/account-filters';
import type { RecordType, User } from '../../../models/organisation';
import { AccountDataService } from '../../../services/data/account-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { SegmentacionDataService } from '../../../services/data/segmentation-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { NotificationsService } from '../../../services/notifications.service';
import {
  filterByFields,
  filterByMarks,
  validationField,
} from '../../../services/utils/account-filters';
import { DialogComponent } from '../../dialog/dialog.component';
import { FiltrarCuentasModalComponent } from '../../filtrar-cuentas-modal/filtrar-cuentas-modal.component';
import { ItemInputComponent } from '../../inputs/item-input.component';
import { activityKindOf } from '../activity-kinds';

const rows = 30;

/**
 * Finds the point of sale, distributor or sales manager whom an activity concerns. What follows from the
 * choice is up to the modal around it.
 */
@Component({
  selector: 'page-select-account',
  templateUrl: 'select-account.page.html',
  styleUrls: ['../step.css', 'select-account.page.css'],
  imports: [DialogComponent, IonButton, ItemInputComponent, TranslatePipe],
})
export class SelectAccountPage {
  readonly visitType = input<RecordType>();
  readonly isCaseView = input(false);
  /** There is a step to go back to. */
  readonly isStep = input(false);
  readonly accountSelected = output<Account>();
  readonly userSelected = output<User>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly accountStore = inject(AccountDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly isPromoter =
    inject(ProfileDataService).myProfile === developerNames.profile.PRO_QVR;
  private readonly managers = inject(UserDataService).getChildUsers();

  private readonly party = computed(() => activityKindOf(this.visitType()).party);
  protected readonly isPdvSearchbar = computed(
    () => this.party()?.list === developerNames.account.Pdv,
  );
  protected readonly title = computed(() =>
    this.isCaseView() ? 'addActivity.selectAccount.titleCaseView' : (this.party()?.title ?? ''),
  );

  protected readonly inputSearchbar = signal('');
  private readonly filtros = linkedSignal<AccountFilters>(() => ({
    ...noAccountFilters(),
    checkBloqueado: 'No',
    // Promoters look after bottle development.
    checkDesBotella: this.isPromoter ? (this.isPdvSearchbar() ? 'Si' : 'No') : '',
  }));

  /** Made once: the list is searched at every letter. */
  private readonly accounts = computed(() =>
    this.candidates().map((account) => ({
      ...accountFacts(account, this.segmentations.getSegmentacionByPdv(account.Id)),
      account,
    })),
  );
  private readonly accountsInFilters = computed(() =>
    filterByMarks(filterByFields(this.accounts(), this.filtros()), this.filtros()),
  );
  protected readonly accountsFiltered = computed(() =>
    this.accountsInFilters()
      .map(({ account }) => account)
      .filter(({ Name, KX_fld_municipio__c }) =>
        [Name, KX_fld_municipio__c].some((text) => validationField(text, this.inputSearchbar())),
      )
      .slice(0, rows),
  );
  protected readonly usersFiltered = computed(() =>
    this.party()?.list === 'User'
      ? this.managers.filter(({ FirstName }) => validationField(FirstName, this.inputSearchbar()))
      : [],
  );

  protected async buscar(): Promise<void> {
    const filtros = await this.notifications.openModal(FiltrarCuentasModalComponent, {
      filtros: this.filtros(),
    });
    if (filtros) this.filtros.set(filtros);
  }

  private candidates(): Account[] {
    const type = this.accountStore.typeId(this.party()?.list ?? '');
    const accounts = this.accountStore.getAccountsByRecordType(type);
    return this.visitType()?.DeveloperName === developerNames.event.Velmo_rt_visitaTelematica
      ? accounts.filter((account) => account.Velmo_fld_visitaVirtual__c)
      : accounts;
  }
}
