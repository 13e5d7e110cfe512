import { Injectable } from '@angular/core';
import { Contact } from '../../models/contact';
import type { SincroRecord } from '../../models/pending-change';
import type { Row } from '../../models/record';
import { isAlive, RecordStore } from './record-store';

@Injectable({ providedIn: 'root' })
export class ContactDataService extends RecordStore<Contact> {
  constructor() {
    super(Contact, 'Contact');
  }

  setContacts(rows: Row[]): void {
    this.set(rows);
  }

  getContacts(): Contact[] {
    return this.list();
  }

  getContactById(id: string): Contact | undefined {
    return this.find(id);
  }

  getContactsByAccountId(id: string): Contact[] {
    return this.by('AccountId', id).filter(isAlive);
  }

  /** Those to whom a visit's report can be sent. */
  obtenerContactosConEmailInformadoPorCuenta(id: string): Contact[] {
    return this.getContactsByAccountId(id).filter(({ Email }) => Email);
  }

  addContact(newContact: Contact): void {
    this.add(newContact);
  }

  modifyContact(modifiedContact: Contact): void {
    this.modify(modifiedContact);
  }

  deleteContact(id: string): void {
    this.delete(id);
  }

  getRecordsToSync(): SincroRecord[] {
    return this.pendingRows('Contacto', ({ FirstName, LastName }) => `${FirstName} ${LastName}`);
  }
}
