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

/** Passes an alert from a screen to the form that answers it, and tells whether that form is open. */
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

  /** Sets the alert for the form. Once `create` was true, it remains true. */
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

  /** Emits whether the form is open, now and after every change. */
  modalScalesListner(): Observable<boolean> {
    return this.modalEvent;
  }
}
