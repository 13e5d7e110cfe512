import { inject, Injectable, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { waitingRow, type SincroRecord } from '../../models/pending-change';
import { AccountDataService } from '../data/account-data.service';
import { HttpService } from '../org/http.service';
import { Stores } from '../screen/stores';
import { soqlText } from '../utils/soql-text';
import type { Distributor, ImplementacionFrostel } from './cooling-order';
import { isOpen, isOrderLeft } from './request-progress';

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

  private readonly accounts = inject(AccountDataService);
  private readonly http = inject(HttpService);
  /** Whoever changes its items in place tells by `noteChanged`. */
  private readonly list = signal<ImplementacionFrostel[]>([], { equal: () => false });

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.list.set([]);
    this.implementacionSubject.next(null);
  }

  /** Nothing of it is kept elsewhere until the user sends it. */
  getWaiting(): SincroRecord[] {
    const items = this.list();
    const left = [
      { object: 'Solicitud de material', isLeft: items.some(isOpen) },
      { object: 'Orden de servicio', isLeft: isOrderLeft(items) },
    ];
    return left
      .filter(({ isLeft }) => isLeft)
      .map(({ object }) =>
        waitingRow(
          { object, name: this.getNombre(), isNew: true },
          items[0].implementacion.fechaCreacion ?? '',
        ),
      );
  }

  /** For whom the request is or, where the tablet does not know the point of sale any more, what it asks for. */
  getNombre(): string {
    const chosen = this.list().filter(({ seleccionado }) => seleccionado);
    const [{ implementacion }] = this.list();
    return (
      this.accounts.getAccountName(implementacion.VELMO_fld_cuenta__c) ||
      chosen.map((item) => item.implementacion.Nombre_ficha_promocional).join(', ')
    );
  }

  /** The held list itself: the pages change its items in place. */
  getListadoImplementacionesFrostel(): ImplementacionFrostel[] {
    return this.list();
  }

  setListadoImplementacionesFrostel(list: ImplementacionFrostel[]): void {
    this.list.set(list);
  }

  noteChanged(): void {
    this.list.update((list) => list);
  }

  addImplementacionFrostel(item: ImplementacionFrostel): void {
    this.list().push(item);
    this.noteChanged();
  }

  /** The first distributor that the org knows for the point of sale with id and name, if there is any. */
  async relPdvDist(idAccount: string): Promise<Distributor | undefined> {
    const { records } = await this.http.get<Distributor>(
      `SELECT  Id, KX_fld_disId__c, KX_fld_nombreDistribuidor__c  FROM  KX_obj_relPdvDis__c WHERE KX_fld_pdv__c =${soqlText(idAccount)} and KX_fld_disId__c!=null and KX_fld_nombreDistribuidor__c!=null`,
    );
    return records[0];
  }
}
