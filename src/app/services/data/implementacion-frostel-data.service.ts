import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { HttpService } from '../http.service';
import type { ImplementacionFrostel } from '../trade/cooling-order';
import { soqlText } from '../utils/soql-text';
import { Stores } from './stores';

/** The request for promotional material that the user is making. */
@Injectable({ providedIn: 'root' })
export class ImplementacionFrostelDataService {
  /**
   * Brings the chosen bottles and stickers of a sheet back from their own page. Whoever takes them
   * puts null here, so that the next sheet does not get them too.
   */
  readonly implementacionSubject = new BehaviorSubject<Pick<
    ImplementacionFrostel,
    'botellas' | 'pegatinas'
  > | null>(null);

  private readonly http = inject(HttpService);
  private listadoImplementacionesFrostel: ImplementacionFrostel[] = [];

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.listadoImplementacionesFrostel = [];
    this.implementacionSubject.next(null);
  }

  /** The held list itself: the pages change its items in place. */
  getListadoImplementacionesFrostel(): ImplementacionFrostel[] {
    return this.listadoImplementacionesFrostel;
  }

  setListadoImplementacionesFrostel(list: ImplementacionFrostel[]): void {
    this.listadoImplementacionesFrostel = list;
  }

  addImplementacionFrostel(item: ImplementacionFrostel): void {
    this.listadoImplementacionesFrostel.push(item);
  }

  /** Whether the org knows a distributor, with id and name, for the point of sale. */
  async relPdvDist(idAccount: string): Promise<boolean> {
    const { records } = await this.http.get(
      `SELECT  Id, KX_fld_disId__c, KX_fld_nombreDistribuidor__c  FROM  KX_obj_relPdvDis__c WHERE KX_fld_pdv__c =${soqlText(idAccount)} and KX_fld_disId__c!=null and KX_fld_nombreDistribuidor__c!=null`,
    );
    return !!records?.length;
  }
}
