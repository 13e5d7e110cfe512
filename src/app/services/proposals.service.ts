import { inject, Injectable } from '@angular/core';
import type { Row } from '../models/record';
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
    const fields = Object.keys(this.http.cleanObj(store.create())).join(', ');
    const read = () =>
      this.http.getAll(
        `SELECT ${fields} FROM ${store.apiName} WHERE Name = ${soqlText(visit)} ORDER BY Id`,
      );
    inSaving.add(proposals);
    try {
      // A colleague may have opened the visit since the sign-in.
      let held = await read();
      if (!held.length) {
        const created = this.http.createRecords(
          store.apiName,
          proposals.map((fields) => ({ ...fields, Name: visit })),
        );
        const failure = await created.then(
          () => undefined,
          (error: unknown) => error,
        );
        // Without an answer, the org may have them all the same.
        held = await read();
        if (!held.length) throw failure ?? new Error('The org does not have the records');
      }
      if (held.length > proposals.length) held = await this.withoutTwins(store.apiName, held);
      if (user === this.stores.user) store.append(held);
    } finally {
      inSaving.delete(proposals);
    }
  }

  /** When a connection breaks, the browser sends the request again by itself, and the org may take it each time. */
  private async withoutTwins(object: string, rows: Row[]): Promise<Row[]> {
    const contents = rows.map(({ Id: _id, attributes: _type, ...fields }) =>
      JSON.stringify(fields),
    );
    const isTwin = (_: Row, at: number) => contents.indexOf(contents[at]) < at;
    await Promise.all(
      rows.filter(isTwin).map(({ Id }) => this.http.deleteRecord(object, Id as string)),
    );
    return rows.filter((row, at) => !isTwin(row, at));
  }
}
