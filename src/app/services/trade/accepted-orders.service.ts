import { inject, Injectable, signal } from '@angular/core';
import { StorageService } from '../../device/key-value';
import type { Implementacion } from '../../models/trade-marketing';
import { shortId } from '../utils/short-id';
import type { SavedImplementations } from './cooling-order';

/** Numbers of service orders. The key is the short ID of the installation that the service order delivers. */
type OrderNumbers = Record<string, string>;

const storageKey = 'acceptedOrders';

/**
 * Remembers the numbers of accepted service orders, even after a sign-out or a restart. It can take long
 * until the org stores the number of a service order in the ordered installations. Until then, the
 * application would ask the user to order them again.
 */
@Injectable({ providedIn: 'root' })
export class AcceptedOrdersService {
  private readonly storage = inject(StorageService);
  private readonly orderNumbers = signal<OrderNumbers>({});

  constructor() {
    void this.restore();
  }

  note({ listaImplementaciones }: SavedImplementations, orderNumber: string): void {
    const ids = listaImplementaciones.map(({ idImplementacion }) => idImplementacion);
    this.add(Object.fromEntries(ids.map((id) => [id, orderNumber])));
    this.storage.setItem(storageKey, this.orderNumbers()).catch(console.error);
  }

  /**
   * Returns a copy of the installation with the number of its service order. If the org has stored a number,
   * that takes precedence over the remembered one.
   */
  withOrder(row: Implementacion): Implementacion {
    const orderNumber = row.Velmo_fld_codigoODSFrostel__c || this.orderNumbers()[shortId(row.Id)];
    return { ...row, Velmo_fld_codigoODSFrostel__c: orderNumber ?? '' };
  }

  private async restore(): Promise<void> {
    this.add(await this.storage.getItem<OrderNumbers>(storageKey).catch(() => undefined));
  }

  private add(orderNumbers: OrderNumbers = {}): void {
    const entries = Object.entries(orderNumbers).map(([id, number]) => [shortId(id), number]);
    this.orderNumbers.update((previousNumbers) => ({
      ...previousNumbers,
      ...(Object.fromEntries(entries) as OrderNumbers),
    }));
  }
}
