import { inject, Injectable, signal } from '@angular/core';
import type { Implementacion } from '../../models/trade-marketing';
import { Stores } from '../screen/stores';
import type { SavedImplementations } from './cooling-order';

/**
 * Remembers the service orders that the org has accepted. The org may write an order's number into its implementations
 * much later. Until then, their records look as if nothing was ordered.
 */
@Injectable({ providedIn: 'root' })
export class AcceptedOrdersService {
  /** Order numbers by implementation ID. */
  private readonly numbers = signal<ReadonlyMap<string, string>>(new Map());

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.numbers.set(new Map());
  }

  note({ listaImplementaciones }: SavedImplementations, order: string): void {
    const added = listaImplementaciones.map(
      ({ idImplementacion }) => [idImplementacion, order] as const,
    );
    this.numbers.update((numbers) => new Map([...numbers, ...added]));
  }

  /** Returns a copy with the number of its order. The number in the org takes precedence. */
  withOrder(row: Implementacion): Implementacion {
    const number = row.Velmo_fld_codigoODSFrostel__c || this.numbers().get(row.Id);
    return { ...row, Velmo_fld_codigoODSFrostel__c: number ?? '' };
  }
}
