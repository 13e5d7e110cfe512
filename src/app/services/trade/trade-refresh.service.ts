import { inject, Injectable } from '@angular/core';
import { ContactDataService } from '../data/contact-data.service';
import { DetalleCupoDataService } from '../data/detalle-cupo-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';

/** Reads again what colleagues change during the day, and the trade-marketing plans need as it is. */
@Injectable({ providedIn: 'root' })
export class TradeRefreshService {
  private readonly stores = [
    inject(ContactDataService),
    inject(DetalleCupoDataService),
    inject(ImplementacionDataService),
  ];
  private reading?: Promise<void>;

  /** Never fails: what cannot be read stays as it was. Asked again meanwhile, it reads nothing more. */
  refreshData(): Promise<void> {
    this.reading ??= this.read().finally(() => (this.reading = undefined));
    return this.reading;
  }

  private async read(): Promise<void> {
    for (const store of this.stores) await store.refresh().catch(console.error);
  }
}
