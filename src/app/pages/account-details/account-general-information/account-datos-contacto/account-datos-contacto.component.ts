/*
 * Derives the texts that the template shows for one account: owner, address, dates and web links
 * are computed signals based on the account input. Changes take two routes. The template has
 * access to the edits service for fields that are edited in place, while the web links are edited
 * in a separate dialog that receives the account.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IconButtonComponent } from '../../../../components/basics/icon-button.component';
import { CheckboxInputComponent } from '../../../../components/basics/inputs/checkbox-input.component';
import { DateInputComponent } from '../../../../components/basics/inputs/date-input/date-input.component';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import { iconCruzVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import { AccountEditsService } from '../../../../services/accounts/account-edits/account-edits.service';
import { UserDataService } from '../../../../services/data/user-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import { AccountTextComponent } from './account-text/account-text.component';
import { ModificarRedesModalComponent } from './modificar-redes-modal/modificar-redes-modal.component';

/**
 * Caption and field of each link, in the order in which they are shown. `as const` keeps the field
 * names as literal types, so the compiler can check them against the fields of an account.
 */
const links = [
  ['Web', 'KX_fld_web__c'],
  ['Instagram', 'Velmo_fld_instagram__c'],
  ['Twitter', 'Velmo_fld_twitter__c'],
  ['Facebook', 'Velmo_fld_facebook__c'],
  ['Google My Business', 'Velmo_fld_gmb__c'],
] as const;

/** Contact data and opening times of a point of sale. Each change is saved immediately. */
@Component({
  selector: 'app-account-datos-contacto',
  templateUrl: 'account-datos-contacto.component.html',
  styleUrl: 'account-datos-contacto.component.css',
  imports: [
    AccountTextComponent,
    CheckboxInputComponent,
    DateInputComponent,
    IconButtonComponent,
    SelectInputComponent,
  ],
})
export class AccountDatosContactoComponent {
  readonly account = input.required<Account>();

  protected readonly dates = inject(DateUtilsService);
  private readonly notifications = inject(NotificationsService);
  private readonly users = inject(UserDataService);
  protected readonly edits = inject(AccountEditsService);

  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly tipoTemporalidadSelect = inject(PicklistsService).of(
    'Account',
    'KX_fld_tipoTemporalidad__c',
  );
  /**
   * An account without an owner is looked up with an empty ID, since the ID may be missing.
   */
  protected readonly owner = computed(() => this.users.getOwnerName(this.account().OwnerId ?? ''));
  protected readonly direccionFormateada = computed(() => {
    const { street, city, state } = this.account().BillingAddress;
    // Empty parts are dropped before joining, so no separator is left over: street "Calle Mayor 3"
    // and city "Madrid" without a state give "Calle Mayor 3 - Madrid".
    return [street, city, state].filter(Boolean).join(' - ');
  });
  protected readonly fechaAlta = computed(() =>
    this.dates.formatDayAndMonthName(this.account().KX_fld_fechaAlta__c),
  );
  protected readonly fechaBaja = computed(() =>
    this.dates.formatDayAndMonthName(this.account().KX_fld_fechadeBaja__c),
  );
  /**
   * The texts are read through the edits service, not directly from the account. The filter runs
   * after that, so a link disappears when its current text is empty. If only the website and
   * Google My Business have a text, two entries remain, in the order of the list above.
   */
  protected readonly links = computed(() =>
    links
      .map(([title, field]) => ({ title, text: this.edits.currentValueOf(this.account(), field) }))
      .filter(({ text }) => text),
  );

  /**
   * The dialog gets the account itself but edits a copy of it, so the links shown here don't
   * change while the user is typing.
   */
  protected async openModal(): Promise<void> {
    await this.notifications.openModal(ModificarRedesModalComponent, { account: this.account() });
  }
}
