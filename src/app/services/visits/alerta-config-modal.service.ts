import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import type { Alerta } from '../../models/alert';
import type { PicklistEntry } from '../../models/picklist';
import { Stores } from '../screen/stores';

const nothing = {
  alerta: undefined as Alerta | undefined,
  values: [] as PicklistEntry[],
  valor: [] as PicklistEntry[],
  canceled: false,
  create: false,
};

/** Here a screen leaves an alert for the form that answers it, and whether that form is showing. */
@Injectable({ providedIn: 'root' })
export class AlertaConfigModalService {
  private readonly modalEvent = new BehaviorSubject(false);
  private held = nothing;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.held = nothing;
    this.modalEvent.next(false);
  }

  /** Once it was for a new alert, it stays so. */
  setValues(
    alerta: Alerta,
    values: PicklistEntry[],
    valor: PicklistEntry[],
    canceled: boolean,
    create = false,
  ): void {
    this.held = { alerta, values, valor, canceled, create: create || this.held.create };
  }

  getValues(): typeof nothing {
    return { ...this.held };
  }

  emitModalEvent(isShowing: boolean): void {
    this.modalEvent.next(isShowing);
  }

  /** Whether the form is showing, now and at every change. */
  modalScalesListner(): Observable<boolean> {
    return this.modalEvent;
  }
}
