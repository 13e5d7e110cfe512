/*
 * Shows the contacts of one account and lets the user add, edit or delete them. Adding and editing
 * end in the same modal; the only difference is whether it receives a newly created contact or an
 * existing one. Deleting asks for confirmation first, and then runs through the saving service
 * while a loading text is displayed.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { CrearContactoModalComponent } from '../../../../components/accounts/crear-contacto-modal/crear-contacto-modal.component';
import { EmailAddressComponent } from '../../../../components/accounts/email-address.component';
import { RowActionsComponent } from '../../../../components/basics/tables/row-actions.component';
import { iconCruzVerde } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import type { Contact } from '../../../../models/contact';
import { ContactDataService } from '../../../../services/data/contact-data.service';
import { lookup } from '../../../../services/data/lookup';
import { SavingService } from '../../../../services/saving/saving.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';

@Component({
  selector: 'page-account-contacts',
  templateUrl: 'account-contacts.page.html',
  styleUrl: 'account-contacts.page.css',
  imports: [EmailAddressComponent, IonButton, RowActionsComponent, TranslatePipe],
})
export class AccountContactsPage {
  readonly account = input.required<Account>();

  private readonly contacts = inject(ContactDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  private readonly translate = inject(TranslateService);

  protected readonly iconCruzVerde = iconCruzVerde;
  /**
   * The account is read inside the callback, because a required input has no value yet while the
   * fields of the class are being initialized.
   */
  protected readonly contactsArray = lookup(() =>
    this.contacts.getContactsByAccountId(this.account().Id),
  );

  protected crearContacto(): Promise<void> {
    // The new contact gets the account ID before the modal opens, so it already belongs to this
    // account while the user fills it in.
    const contact = Object.assign(this.contacts.create(), { AccountId: this.account().Id });
    return this.modificarContacto(contact);
  }

  protected modificarContacto(contacto: Contact): Promise<void> {
    return this.notifications.openModal(CrearContactoModalComponent, { contacto });
  }

  protected async showAlert(contact: Contact): Promise<void> {
    // `map` keeps the order of the keys, and the destructuring relies on it: if only one of the
    // two lists is reordered, the question and the button labels get mixed up.
    const [question, confirmLabel, cancelLabel] = ['alertTitle', 'alertDelete', 'alertCancel'].map(
      (key) => this.translate.instant(`accountContacts.deleteContact.${key}`) as string,
    );
    // If the user declines, the method ends here without calling the saving service.
    if (
      await this.notifications.confirmLoss(
        question,
        this.nameOf(contact),
        confirmLabel,
        cancelLabel,
      )
    )
      await this.loading.during('Eliminando…', () =>
        this.saving.delete(this.contacts, contact, 'eliminar el contacto'),
      );
  }

  protected nameOf({ FirstName, LastName }: Contact): string {
    return `${FirstName} ${LastName}`;
  }
}
