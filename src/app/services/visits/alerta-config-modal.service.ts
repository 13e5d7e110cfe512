import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import type { Alerta } from '../../models/alert';
import type { PicklistEntry } from '../../models/picklist';
import { Stores } from '../screen/stores';

const emptyValues = {
  alerta: undefined as Alerta | undefined,
  values: [] as PicklistEntry[],
  valor: [] as PicklistEntry[],
  canceled: false,
  create: false,
};

/**
 * Passes an alert from the current screen to the form in which the user answers alerts. Also tells whether
 * this form is open.
 */
@Injectable({ providedIn: 'root' })
export class AlertaConfigModalService {
  private readonly modalEvent = new BehaviorSubject(false);
  private formValues = emptyValues;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.formValues = emptyValues;
    this.modalEvent.next(false);
  }

  /**
   * Sets the alert that the form shows. `create` is true for a new alert. A later call without `create`
   * doesn't change it back to false.
   */
  setValues(
    alerta: Alerta,
    values: PicklistEntry[],
    valor: PicklistEntry[],
    canceled: boolean,
    create = false,
  ): void {
    this.formValues = { alerta, values, valor, canceled, create: create || this.formValues.create };
  }

  getValues(): typeof emptyValues {
    return { ...this.formValues };
  }

  emitModalEvent(isShowing: boolean): void {
    this.modalEvent.next(isShowing);
  }

  /** Emits whether the form is open: first the current state, then every change. */
  modalScalesListner(): Observable<boolean> {
    return this.modalEvent;
  }
}
