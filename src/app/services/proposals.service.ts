import { inject, Injectable } from '@angular/core';
import type { StoredRecord } from './data/record-store';
import { Stores } from './data/stores';
import type { VisitRecordStore } from './data/visit-record-store';
import { HttpService } from './http.service';
import { soqlText } from './utils/soql-text';

/**
 * Records that every visit of a kind begins with. The org gets all of them in one request, or none: of half a list
 * nobody could tell later what it lacks.
 */
@Injectable({ providedIn: 'root' })
export class ProposalsService {
  private readonly http = inject(HttpService);
  private readonly stores = inject(Stores);
  private readonly gifts = new Map<string, Promise<void>>();

  /** Gives a visit without records those that are proposed. Asked again meanwhile, it sends nothing more. */
  give<T extends StoredRecord & { Name: string }>(
    store: VisitRecordStore<T>,
    visit: string,
    proposals: Partial<T>[],
  ): Promise<void> {
    const key = `${store.apiName} ${visit}`;
    let gift = this.gifts.get(key);
    if (!gift) {
      gift = this.send(store, visit, proposals).finally(() => this.gifts.delete(key));
      this.gifts.set(key, gift);
    }
    return gift;
  }

  private async send<T extends StoredRecord & { Name: string }>(
    store: VisitRecordStore<T>,
    visit: string,
    proposals: Partial<T>[],
  ): Promise<void> {
    const { inSaving, user } = this.stores;
    inSaving.add(proposals);
    try {
      // A colleague may have opened the visit since the sign-in, and an earlier answer may have been lost.
      const fields = Object.keys(this.http.cleanObj(store.create())).join(', ');
      const held = await this.http.getAll(
        `SELECT ${fields} FROM ${store.apiName} WHERE Name = ${soqlText(visit)}`,
      );
      const own = proposals.map((fields) => ({ ...fields, Name: visit }));
      const made = held.length ? [] : await this.http.createRecords(store.apiName, own);
      if (user !== this.stores.user) return;
      store.append(held);
      made.forEach(({ id }, at) =>
        store.noteCreated(Object.assign(store.create(), own[at], { Id: id })),
      );
    } finally {
      inSaving.delete(proposals);
    }
  }
}
