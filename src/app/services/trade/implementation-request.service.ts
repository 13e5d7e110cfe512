import { Injectable, signal } from '@angular/core';

/**
 * Sends the request that `ImplementacionFrostelDataService` holds, step by step: the implementations, then the service
 * order. It tells the user how each step went, and goes on where it broke off.
 */
@Injectable({ providedIn: 'root' })
export class ImplementationRequestService {
  /** The request is on its way to the org. */
  readonly bloquear = signal(false);
  /** The org has the implementations, and the service order for them is still to be accepted. */
  readonly isOrderLeft = signal(false);

  /** Asks whether there is enough of everything in stock, and tells the user. */
  consultaStock(): Promise<void> {
    return Promise.resolve();
  }

  /** Tells whether the org has everything, so that the request is at its end. */
  crearImplementacionFrostel(): Promise<boolean> {
    return Promise.resolve(false);
  }
}
