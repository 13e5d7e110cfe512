/*
 * Shows the general data of a point of sale in tabs. The selected tab is an index held by the
 * shared account details service, and this page translates it into a title. It also turns the
 * stored subdistributor code into its label.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import type { Account } from '../../../models/account';
import { PicklistsService } from '../../../services/org/picklists.service';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import { AccountDetailsService } from '../account-details.service';
import { AccountComentariosPage } from './account-comentarios/account-comentarios.page';
import { AccountContactsPage } from './account-contacts/account-contacts.page';
import { AccountDatosContactoComponent } from './account-datos-contacto/account-datos-contacto.component';
import { AccountDistribuidoresPage } from './account-distribuidores/account-distribuidores.page';
import { AccountFlagsComponent } from './account-flags/account-flags.component';
import { AccountOrigenesPage } from './account-origenes/account-origenes.page';
import { AccountOtrosDatosPage } from './account-otros-datos/account-otros-datos.page';

/**
 * The order matters: the index of the selected tab is a position in this list, so moving an entry
 * changes which tab an index stands for.
 */
const tabsInfo = [
  'Datos Generales',
  'Segmentación',
  'Contactos',
  'Distribuidores',
  'Origenes del PdV',
  'Comentarios',
] as const;

/**
 * Tab "Datos y Segmentación": several pages with data of a point of sale, and a panel with its flags next to
 * them.
 */
@Component({
  selector: 'page-account-general-information',
  templateUrl: 'account-general-information.page.html',
  styleUrl: 'account-general-information.page.css',
  imports: [
    AccountComentariosPage,
    AccountContactsPage,
    AccountDatosContactoComponent,
    AccountDistribuidoresPage,
    AccountFlagsComponent,
    AccountOrigenesPage,
    AccountOtrosDatosPage,
    AccountTabsComponent,
    WhenReadDirective,
  ],
})
export class AccountGeneralInformationPage {
  readonly account = input.required<Account>();

  /**
   * Spreading makes a mutable copy, as the constant itself is a readonly tuple.
   */
  protected readonly tabsInfo = [...tabsInfo];
  protected readonly details = inject(AccountDetailsService);
  /**
   * Title of the selected tab: index 2 gives "Contactos", for example. An index outside 0 to 5
   * would give undefined.
   */
  protected readonly tab = computed(() => tabsInfo[this.details.tabSelectedInfo()]);

  private readonly subdistributors = inject(PicklistsService).of(
    'Account',
    'VELMO_fld_subdistribuidor__c',
  );
  /**
   * Computed from both the account and the picklist, so the label follows when another account is
   * set.
   */
  protected readonly subdistributor = computed(() =>
    getLabelByPicklistValue(this.account().VELMO_fld_subdistribuidor__c, this.subdistributors()),
  );
}
