import { inject, Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import type { StoredRecord } from '../data/record-store';
import { UserDataService } from '../data/user-data.service';
import type { VisitRecordStore } from '../data/visit-record-store';
import { HttpService, isMadeIn, type OrgTime } from '../org/http.service';
import { Stores } from '../screen/stores';
import { soqlText } from '../utils/soql-text';

/**
 * Records that every visit of a kind begins with. The org gets all of them in one request, or none: of half a list
 * nobody could tell later what it lacks.
 */
@Injectable({ providedIn: 'root' })
export class ProposalsService {
  private readonly http = inject(HttpService);
  private readonly stores = inject(Stores);
  private readonly users = inject(UserDataService);
  private readonly gifts = new Map<string, Promise<void>>();
  /** By the org's clock, from the first sending for a visit to the end of the last. */
  private readonly sendings = new Map<string, Partial<OrgTime>>();

  /** Gives a visit without records those that are proposed. Asked again meanwhile, it sends nothing more. */
  give<T extends StoredRecord & { Name: string }>(
    store: VisitRecordStore<T>,
    visit: string,
    proposals: Partial<T>[],
  ): Promise<void> {
    const key = `${this.stores.user} ${store.apiName} ${visit}`;
    let gift = this.gifts.get(key);
    if (!gift) {
      gift = this.send(store, visit, proposals, key).finally(() => this.gifts.delete(key));
      this.gifts.set(key, gift);
    }
    return gift;
  }

  private async send<T extends StoredRecord & { Name: string }>(
    store: VisitRecordStore<T>,
    visit: string,
    proposals: Partial<T>[],
    key: string,
  ): Promise<void> {
    const { inSaving, user } = this.stores;
    const fields = Object.keys(this.http.cleanObj(store.create()));
    const read = () =>
      this.http.getAll<Created>(
        `SELECT ${[...new Set([...fields, 'CreatedById', 'CreatedDate'])].join(', ')} FROM ${store.apiName} WHERE Name = ${soqlText(visit)} ORDER BY Id`,
      );
    inSaving.add(proposals);
    try {
      // A colleague may have opened the visit since the sign-in.
      let held = await read();
      if (!held.length) {
        const sending = this.sendings.get(key) ?? { from: this.http.orgTime?.from };
        this.sendings.set(key, sending);
        const created = this.http.createRecords(
          store.apiName,
          proposals.map((fields) => ({ ...fields, Name: visit })),
        );
        const failure = await created.then(
          () => undefined,
          (error: unknown) => error,
        );
        sending.until = this.http.orgTime?.until;
        // Without an answer, the org may have them all the same.
        held = await read();
        if (!held.length) throw failure ?? new Error('The org does not have the records');
      }
      if (held.length > proposals.length)
        held = await this.withoutTwins(store.apiName, held, this.sendings.get(key));
      if (user === this.stores.user) store.append(held);
    } finally {
      inSaving.delete(proposals);
    }
  }

  /**
   * When a connection breaks, the browser sends the request again by itself, and the org may take it each time.
   * Those of a colleague, who has opened the visit at the same moment, stay.
   */
  private async withoutTwins(
    object: string,
    rows: Created[],
    sending: Partial<OrgTime> = {},
  ): Promise<Created[]> {
    const contents = rows.map(
      ({ Id: _id, attributes: _type, CreatedById: _user, CreatedDate: _date, ...fields }) =>
        JSON.stringify(fields),
    );
    const isTwin = (row: Created, at: number) =>
      contents.indexOf(contents[at]) < at &&
      row.CreatedById === this.users.userId &&
      isMadeIn(sending, row);
    await Promise.all(rows.filter(isTwin).map(({ Id }) => this.http.deleteRecord(object, Id)));
    return rows.filter((row, at) => !isTwin(row, at));
  }
}

type Created = Row & Record<'Id' | 'CreatedById' | 'CreatedDate', string>;
