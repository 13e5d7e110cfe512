import { inject, Injectable } from '@angular/core';
import { EstadoVisita } from '../../../constants/codes';
import type { Event } from '../../../models/event';
import { EventDataService } from '../../data/event-data.service';
import { HttpService } from '../../org/http.service';
import { soqlText } from '../../utils/soql-text';

const fields = ['Velmo_fld_estado__c', 'Velmo_fld_fechaHoraCierre__c', 'StartDateTime'] as const;
export type HeldVisit = Pick<Event, (typeof fields)[number]>;

/** Asks the org what colleagues have done since the sign-in with a visit that is being closed. */
@Injectable({ providedIn: 'root' })
export class HeldVisitService {
  private readonly events = inject(EventDataService);
  private readonly http = inject(HttpService);

  /** Nothing where the visit is gone. */
  read(id: string): Promise<HeldVisit | undefined> {
    return this.http.getRecord<HeldVisit>('Event', id, fields);
  }

  /** Whether somebody has planned another visit of that kind to the same point of sale. */
  async isPlannedAnew({ RecordTypeId, Velmo_fld_cuenta__c }: Event): Promise<boolean> {
    const alike = {
      RecordTypeId,
      Velmo_fld_cuenta__c,
      Velmo_fld_estado__c: EstadoVisita.PLANIFICADA,
    };
    const conditions = Object.entries(alike).map(([name, value]) => `${name} = ${soqlText(value)}`);
    const planned = await this.http.getAll<Pick<Event, 'Id'>>(
      `SELECT Id FROM Event WHERE ${conditions.join(' AND ')}`,
    );
    return planned.some(({ Id }) => !this.events.getEventById(Id));
  }
}
