import { inject, Injectable, signal } from '@angular/core';
import { ContactDataService } from '../data/contact-data.service';
import { DetalleCupoDataService } from '../data/detalle-cupo-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { DownloadsService } from '../org/downloads.service';
import { HttpService } from '../org/http.service';
import { Stores } from '../screen/stores';

/** Daily period in which users can't request promotional material. Start and end are written as "HH:mm". */
export interface HorasCorte {
  inicio: string;
  fin: string;
}

/** Refreshes data that colleagues change during the day, for the pages with trade-marketing plans. */
@Injectable({ providedIn: 'root' })
export class TradeRefreshService {
  /** Daily period in which users can't request promotional material, or null if it is unknown. */
  readonly horasCorte = signal<HorasCorte | null>(null);

  private readonly http = inject(HttpService);
  private readonly downloads = inject(DownloadsService);
  private readonly contacts = inject(ContactDataService);
  private readonly quotas = inject(DetalleCupoDataService);
  private readonly implementations = inject(ImplementacionDataService);
  private runningRefresh?: Promise<void>;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.horasCorte.set(null);
  }

  /**
   * Refreshes contacts, quotas, installations and the hours in which no requests are possible. Data that
   * can't be read stays as it was. A call during a refresh doesn't start another one.
   */
  refreshData(): Promise<void> {
    this.runningRefresh ??= this.refreshAll().finally(() => (this.runningRefresh = undefined));
    return this.runningRefresh;
  }

  private async refreshAll(): Promise<void> {
    const requests: Promise<unknown>[] = [
      this.contacts.refresh(),
      this.quotas.refresh(),
      this.readHorasCorte(),
      this.implementations.refresh(),
      // If the download of the promotional sheets has failed before, retry it, because lists of installations
      // show the names of these sheets.
      this.downloads.retry('promociones'),
    ];
    await Promise.all(requests.map((request) => request.catch(console.error)));
  }

  /**
   * Reads the daily period in which users can't request promotional material. Rejects if the request fails.
   */
  async readHorasCorte(): Promise<void> {
    const { records } = await this.http.get<Record<string, string | null>>(
      'SELECT id, Velmo_fld_horaInicio__c, Velmo_fld_horaFin__c FROM Velmo_cmt_Fecha_Implementaciones__mdt',
    );
    const [hours] = records;
    const inicio = hours?.['Velmo_fld_horaInicio__c'];
    const fin = hours?.['Velmo_fld_horaFin__c'];
    if (inicio && fin) this.horasCorte.set({ inicio, fin });
  }
}
