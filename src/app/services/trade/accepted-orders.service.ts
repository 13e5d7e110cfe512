import { inject, Injectable, signal } from '@angular/core';
import { StorageService } from '../../device/key-value';
import type { Implementacion } from '../../models/trade-marketing';
import type { SavedImplementations } from './cooling-order';

/** Order numbers by implementation ID. */
type Numbers = Record<string, string>;

const storageKey = 'acceptedOrders';

/**
 * Remembers the service orders that the org has accepted, even after a sign-out or a restart. It can take
 * long until the org stores the number of an order in its implementations. Without the number, they look as
 * if they weren't ordered.
 */
@Injectable({ providedIn: 'root' })
export class AcceptedOrdersService {
  private readonly storage = inject(StorageService);
  private readonly numbers = signal<Numbers>({});

  constructor() {
    void this.restore();
  }

  note({ listaImplementaciones }: SavedImplementations, order: string): void {
    const ids = listaImplementaciones.map(({ idImplementacion }) => idImplementacion);
    this.add(Object.fromEntries(ids.map((id) => [id, order])));
    this.storage.setItem(storageKey, this.numbers()).catch(console.error);
  }

  /** Returns a copy of the implementation with its order number. The org's own number takes precedence. */
  withOrder(row: Implementacion): Implementacion {
    const number = row.Velmo_fld_codigoODSFrostel__c || this.numbers()[row.Id];
    return { ...row, Velmo_fld_codigoODSFrostel__c: number ?? '' };
  }

  private async restore(): Promise<void> {
    this.add(await this.storage.getItem<Numbers>(storageKey).catch(() => undefined));
  }

  private add(numbers: Numbers = {}): void {
    this.numbers.update((known) => ({ ...known, ...numbers }));
  }
}
