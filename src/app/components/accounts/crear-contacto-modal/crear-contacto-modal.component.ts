import { Component, computed, inject, input, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { Contact } from '../../../models/contact';
import { copyOf } from '../../../models/record';
import { ContactDataService } from '../../../services/data/contact-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { isLocalId } from '../../../services/utils/local-id';
import { mandatoryFieldsHeading } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { isValidMail } from '../../../services/utils/texts';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';

/** Code for a job that isn't in the drop-down list "Cargo". The user then types the name of the job. */
const otherPosition = '5';

const phones = [
  ['Teléfono', 'MobilePhone'],
  ['Teléfono 2', 'Velmo_fld_telefono2__c'],
  ['Teléfono 3', 'Velmo_fld_telefono3__c'],
  ['Teléfono 4', 'Velmo_fld_telefono4__c'],
  ['Teléfono 5', 'Velmo_fld_telefono5__c'],
] as const;

/** Fields that are sent to the org when the user creates a contact, even if the fields are empty. */
const newContactFields = Contact.fieldNames.filter((name) => name !== 'Id');

const task = 'guardar el contacto';

/**
 * Form to create or edit a contact. It saves the contact itself, and stays open until the org has accepted
 * it. For a new contact, pass a record from `ContactDataService.create` that has the ID of an account.
 */
@Component({
  selector: 'crear-contacto-modal',
  templateUrl: 'crear-contacto-modal.component.html',
  styleUrl: 'crear-contacto-modal.component.css',
  imports: [DialogComponent, GenericInputComponent, IonButton, SelectInputComponent],
})
export class CrearContactoModalComponent extends OverlayDirective implements OnDestroy {
  readonly contacto = input.required<Contact>();

  private readonly contacts = inject(ContactDataService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly saving = inject(SavingService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly dates = inject(DateUtilsService);

  protected readonly phones = phones;
  protected readonly otherPosition = otherPosition;
  protected readonly cargoSelect = inject(PicklistsService).of('Contact', 'Velmo_fld_cargo__c');
  /**
   * Copy of the contact, which the user edits. If the response to a save is lost, the org may have created
   * the contact already. Each retry therefore sends this same copy, so that no second contact is created.
   */
  protected readonly draft = computed(() => copyOf(this.contacto()));

  /** Removes rejected changes from the page "Sincronizar", because the form discards them when it closes. */
  ngOnDestroy(): void {
    this.saving.discardRejected(this.contacts, this.draft());
  }

  protected changeCargo(value: string): void {
    this.draft().Velmo_fld_cargo__c = value;
    if (value !== otherPosition) this.draft().Velmo_fld_otroCargo__c = '';
  }

  protected closeModal(save: boolean): Promise<void> {
    return once(this, async () => {
      const isDone = !save || (await this.checkAndSave());
      if (isDone || this.contacts.wasDeleted(this.draft().Id)) await this.close();
    });
  }

  private async checkAndSave(): Promise<boolean> {
    const contact = this.draft();
    contact.Email = contact.Email.trim();
    const { FirstName, LastName, Email } = contact;
    const missing = this.refusedFields.markMissing(
      ['FirstName', 'Nombre', FirstName],
      ['LastName', 'Apellidos', LastName],
      ['Email', 'Email', Email],
    );
    if (missing) return this.showError(`${mandatoryFieldsHeading} ${missing}`);
    if (!isValidMail(Email)) {
      const reason = 'Email con formato incorrecto';
      this.refusedFields.mark('Email', reason);
      return this.showError(reason);
    }
    // Check the original contact, because the copy of a new one has the org's ID after a lost response.
    return this.loading.during('Guardando…', () =>
      isLocalId(this.contacto().Id)
        ? this.create(contact)
        : this.saving.update(this.contacts, contact, contact, task),
    );
  }

  private async showError(message: string): Promise<false> {
    await this.notifications.showAlertAceptar('Aviso', message);
    return false;
  }

  private create(contact: Contact): Promise<boolean> {
    contact.Velmo_fld_fechaAlta__c ||= this.dates.formatCreatedDated();
    return this.saving.create(this.contacts, contact, task, newContactFields);
  }
}
