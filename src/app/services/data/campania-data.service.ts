import { inject, Injectable } from '@angular/core';
import type { Event } from '../../models/event';
import { HttpService } from '../http.service';
import { SavingService } from '../saving.service';
import { soqlText } from '../utils/soql-text';
import { Stores } from './stores';

/** A campaign that a visit takes part in, as the query answers it. */
export interface Campania {
  Id: string;
  OwnerId: string;
  Owner: { Name: string };
  Velmo_fld_pdv__c: string;
  CampaniaPadre__r: { Velmo_fld_Activo__c: boolean; Name: string };
}

/** The campaigns of one visit, always asked of the org. */
@Injectable({ providedIn: 'root' })
export class CampaniaDataService {
  listaCamps: Campania[] = [];

  private readonly http = inject(HttpService);
  private readonly saving = inject(SavingService);
  private visit: Event | null = null;

  constructor() {
    inject(Stores).register(this);
  }

  /** The visit whose campaigns are shown. */
  get event(): Event | null {
    return this.visit;
  }

  set event(event: Event | null) {
    this.visit = event;
    this.listaCamps = [];
  }

  clear(): void {
    this.event = null;
  }

  /** Reads the list again. After a failure it stays as it is, and so it does for another visit. */
  async getCamapanias(idUser: string, idPdv: string, idVisita: string): Promise<void> {
    const { visit } = this;
    const campaigns = await this.getCamapaniasHijas(idUser, idPdv, idVisita);
    if (campaigns && visit === this.visit) this.listaCamps = campaigns;
  }

  /** Nothing after a failure: then it is not known which campaigns there are. */
  async getCamapaniasHijas(
    idUser: string,
    idPdv: string,
    idVisita: string,
  ): Promise<Campania[] | undefined> {
    try {
      return await this.http.getAll<Campania>(
        'SELECT Id, OwnerId,Owner.name, Velmo_fld_pdv__c, CampaniaPadre__r.Velmo_fld_Activo__c,' +
          'CampaniaPadre__r.Name FROM Velmo_obj_Campanias__c ' +
          `where OwnerId =${soqlText(idUser)} and Velmo_fld_pdv__c = ${soqlText(idPdv)} ` +
          'and CampaniaPadre__r.Velmo_fld_Activo__c =true ' +
          `AND Velmo_fld_idVisitaSalesforce__c = ${soqlText(idVisita)}`,
      );
    } catch (error) {
      console.error('Err getcampaniasProv', error);
      return undefined;
    }
  }

  readonly refreshCamps = this.getCamapanias;

  /** Tells whether the org has deleted it. */
  deleteCamp(campaign: Campania): Promise<boolean> {
    return this.saving.delete('Velmo_obj_Campanias__c', campaign, 'eliminar la campaña');
  }
}
