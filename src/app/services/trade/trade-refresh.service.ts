import { inject, Injectable, signal } from '@angular/core';
import { ContactDataService } from '../data/contact-data.service';
import { DetalleCupoDataService } from '../data/detalle-cupo-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { DownloadsService } from '../org/downloads.service';
import { HttpService } from '../org/http.service';
import { Stores } from '../screen/stores';

/** Between these hours, as "HH:mm", nobody can ask for an implementation. */
export interface HorasCorte {
  inicio: string;
  fin: string;
}

/** Reads again what colleagues change during the day, and the trade-marketing plans need as it is. */
@Injectable({ providedIn: 'root' })
export class TradeRefreshService {
  /** Nothing while they are not known. */
  readonly horasCorte = signal<HorasCorte | null>(null);

  private readonly http = inject(HttpService);
  private readonly downloads = inject(DownloadsService);
  private readonly contacts = inject(ContactDataService);
  private readonly quotas = inject(DetalleCupoDataService);
  private readonly implementations = inject(ImplementacionDataService);
  private reading?: Promise<void>;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.horasCorte.set(null);
  }

  /** Never fails: what cannot be read stays as it was. Asked again meanwhile, it reads nothing more. */
  refreshData(): Promise<void> {
    this.reading ??= this.read().finally(() => (this.reading = undefined));
    return this.reading;
  }

  private async read(): Promise<void> {
    const reads: Promise<unknown>[] = [
      this.contacts.refresh(),
      this.quotas.refresh(),
      this.readHorasCorte(),
      this.implementations.refresh(),
      // Implementations go by the names of their sheets.
      this.downloads.read('promociones'),
    ];
    await Promise.all(reads.map((read) => read.catch(console.error)));
  }

  /** Fails without an answer. */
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
