import { inject, Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import type { StoredRecord } from '../data/record-store';
import { UserDataService } from '../data/user-data.service';
import type { VisitRecordStore } from '../data/visit-record-store';
import { HttpService } from '../org/http.service';
import { isCreatedIn, OrgClock, type OrgTime } from '../org/org-clock';
import { Stores } from '../screen/stores';
import { soqlText } from '../utils/soql-text';
import { OrgVisitService } from './visit-closing/org-visit.service';

/**
 * Creates the default records of a visit, such as the usual topics of a meeting, when the visit is opened for
 * the first time. All are sent in one request, so that the org creates either all of them or none. If it
 * created only some, the others would be missing forever, because a visit that already has records gets no
 * default ones.
 */
@Injectable({ providedIn: 'root' })
export class ProposalsService {
  private readonly http = inject(HttpService);
  private readonly clock = inject(OrgClock);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly stores = inject(Stores);
  private readonly users = inject(UserDataService);
  private readonly runningRequests = new Map<string, Promise<void>>();
  /**
   * For each visit, the period on the org's clock in which its default records were sent: from the start of
   * the first attempt to the end of the latest one.
   */
  private readonly attemptTimes = new Map<string, Partial<OrgTime>>();

  /**
   * Creates the default records of a visit, such as the usual topics of a meeting, unless the org already has
   * records for it or the visit has ended. While this is in progress, further calls for the same records wait
   * for it instead of sending another request.
   */
  createProposals<T extends StoredRecord & { Name: string }>(
    store: VisitRecordStore<T>,
    visitId: string,
    proposals: Partial<T>[],
  ): Promise<void> {
    const key = `${store.apiName} ${visitId}`;
    let request = this.runningRequests.get(key);
    if (!request) {
      request = this.stores
        .whileSaving(() => this.send(store, visitId, proposals, key))
        .finally(() => this.runningRequests.delete(key));
      this.runningRequests.set(key, request);
    }
    return request;
  }

  private async send<T extends StoredRecord & { Name: string }>(
    store: VisitRecordStore<T>,
    visitId: string,
    proposals: Partial<T>[],
    key: string,
  ): Promise<void> {
    const fields = Object.keys(this.http.cleanObj(store.create()));
    const fetchRecords = () =>
      this.http.getAll<CreatedRow>(
        `SELECT ${[...new Set([...fields, 'CreatedById', 'CreatedDate'])].join(', ')} FROM ${store.apiName} WHERE Name = ${soqlText(visitId)} ORDER BY Id`,
      );
    // A colleague may have opened the visit since the sign-in, and opening a visit creates its default
    // records.
    const existingRecordsRequest = fetchRecords();
    // If the visit has ended, nothing waits for this request any more, so don't report its failure.
    existingRecordsRequest.catch(() => undefined);
    if (await this.orgVisits.hasEndedElsewhere(visitId)) return;
    let orgRecords = await existingRecordsRequest;
    if (!orgRecords.length) {
      const attemptTime = this.attemptTimes.get(key) ?? { from: this.clock.now?.from };
      this.attemptTimes.set(key, attemptTime);
      const creation = this.http.createRecords(
        store.apiName,
        proposals.map((fields) => ({ ...fields, Name: visitId })),
      );
      const failure = await creation.then(
        () => undefined,
        (error: unknown) => error,
      );
      attemptTime.until = this.clock.now?.until;
      // Read the records even after an error, because the org may have created them although the response was
      // lost.
      orgRecords = await fetchRecords();
      if (!orgRecords.length) throw failure ?? new Error('The org does not have the records');
    }
    if (orgRecords.length > proposals.length)
      orgRecords = await this.deleteDuplicates(
        store.apiName,
        orgRecords,
        this.attemptTimes.get(key),
      );
    store.append(orgRecords);
  }

  /**
   * Deletes duplicate default records of a visit and returns the other records. Duplicates exist if the
   * browser has repeated the request by itself after a lost connection. Never deletes the records of a
   * colleague who has opened the visit at the same time, even if they are equal.
   */
  private async deleteDuplicates(
    object: string,
    rows: CreatedRow[],
    attemptTime: Partial<OrgTime> = {},
  ): Promise<CreatedRow[]> {
    const contents = rows.map(
      ({ Id: _id, attributes: _type, CreatedById: _user, CreatedDate: _date, ...fields }) =>
        JSON.stringify(fields),
    );
    const isDuplicate = (row: CreatedRow, index: number) =>
      contents.indexOf(contents[index]) < index &&
      row.CreatedById === this.users.userId &&
      isCreatedIn(attemptTime, row);
    await Promise.all(rows.filter(isDuplicate).map(({ Id }) => this.http.deleteRecord(object, Id)));
    return rows.filter((row, index) => !isDuplicate(row, index));
  }
}

type CreatedRow = Row & Record<'Id' | 'CreatedById' | 'CreatedDate', string>;
