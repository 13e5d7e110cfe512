import { inject, Injectable, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { pendingRow, type SincroRecord } from '../../models/pending-change';
import { AccountDataService } from '../data/account-data.service';
import { HttpService } from '../org/http.service';
import { Stores } from '../screen/stores';
import { soqlText } from '../utils/soql-text';
import type { Distributor, ImplementacionFrostel } from './cooling-order';
import { needsCreation, isOrderMissing } from './request-progress';

/** Holds the request for promotional material that the user is preparing. */
@Injectable({ providedIn: 'root' })
export class ImplementacionFrostelDataService {
  /**
   * Bottles and stickers that the user has selected for a promotional sheet, on a separate page. When the
   * user returns to the page of the request, that page copies them and resets this value to null. Otherwise,
   * the next promotional sheet would get the same bottles and stickers.
   */
  readonly implementacionSubject = new BehaviorSubject<Pick<
    ImplementacionFrostel,
    'botellas' | 'pegatinas'
  > | null>(null);

  private readonly accounts = inject(AccountDataService);
  private readonly http = inject(HttpService);
  /**
   * Promotional sheets of the request for material. After changing an entry of this list, call `noteChanged`,
   * so that screens update.
   */
  private readonly list = signal<ImplementacionFrostel[]>([], { equal: () => false });

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.list.set([]);
    this.implementacionSubject.next(null);
  }

  /**
   * Returns the parts of the request for material that the org doesn't have yet, such as its service order,
   * for the list of pending changes.
   */
  getUnsavedInput(): SincroRecord[] {
    const items = this.list();
    const pendingParts = [
      { object: 'Solicitud de material', isPending: items.some(needsCreation) },
      { object: 'Orden de servicio', isPending: isOrderMissing(items) },
    ];
    return pendingParts
      .filter(({ isPending }) => isPending)
      .map(({ object }) =>
        pendingRow(
          { object, name: this.getNombre(), isNew: true },
          items[0].implementacion.fechaCreacion ?? '',
        ),
      );
  }

  /**
   * Returns a name for the request for material: that of the point of sale or, if it's unknown, those of the
   * selected promotional sheets.
   */
  getNombre(): string {
    const selectedItems = this.list().filter(({ seleccionado }) => seleccionado);
    const [{ implementacion }] = this.list();
    return (
      this.accounts.getAccountName(implementacion.VELMO_fld_cuenta__c) ||
      selectedItems.map((item) => item.implementacion.Nombre_ficha_promocional).join(', ')
    );
  }

  /**
   * Returns the promotional sheets of the request for material. This is the stored list itself, not a copy,
   * because pages change its entries.
   */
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

  /** Returns the distributor of the point of sale, the preferred one if it has several. */
  async relPdvDist(idAccount: string): Promise<Distributor | undefined> {
    const { records } = await this.http.get<Distributor>(
      `SELECT  Id, KX_fld_disId__c, KX_fld_nombreDistribuidor__c  FROM  KX_obj_relPdvDis__c WHERE KX_fld_pdv__c =${soqlText(idAccount)} and KX_fld_disId__c!=null and KX_fld_nombreDistribuidor__c!=null ORDER BY KX_fld_preferente__c DESC`,
    );
    return records[0];
  }
}
