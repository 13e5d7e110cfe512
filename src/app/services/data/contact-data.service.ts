import { Injectable } from '@angular/core';
import { syncDownContacts } from '../../constants/downloads';
import { Contact } from '../../models/contact';
import type { SincroRecord } from '../../models/pending-change';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class ContactDataService extends RecordStore<Contact> {
  readonly apiName = 'Contact';
  protected readonly type = Contact;

  readonly setContacts = this.set;
  readonly getContacts = this.list;
  readonly getContactById = this.find;

  /** Refreshes all contacts. Keeps the current contacts if the request fails or returns none. */
  refresh(): Promise<void> {
    return this.refreshRecords('contacts', syncDownContacts.target.query, false);
  }

  getContactsByAccountId(id: string): Contact[] {
    return this.findBy('AccountId', id).filter(isAlive);
  }

  /** Returns the contacts with an email address, to whom visit reports can be sent. */
  obtenerContactosConEmailInformadoPorCuenta(id: string): Contact[] {
    return this.getContactsByAccountId(id).filter(({ Email }) => Email);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Contacto', ({ FirstName, LastName }) => `${FirstName} ${LastName}`);
  }
}
