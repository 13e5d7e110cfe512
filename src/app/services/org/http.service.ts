import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import {
  HttpFailure,
  NativeHttp,
  type HttpAnswer,
  type HttpRequest,
} from '../../device/native-http';
import type { Row } from '../../models/record';
import { EventsService } from '../screen/events.service';
import { PagesService } from '../screen/pages.service';
import { Stores } from '../screen/stores';
import { isRefusal, isSessionOver, refusalsOf, type Refusal } from '../utils/messages';
import { soqlText } from '../utils/soql-text';
import { HiddenFieldsService } from './hidden-fields.service';
import { OrgClock } from './org-clock';

interface QueryAnswer<T = Row> {
  /** Number of records that the query finds, on all pages together. */
  totalSize: number;
  records: T[];
  nextRecordsUrl?: string;
}

interface CreateAnswer {
  id: string;
  success: boolean;
  errors?: CollectionRefusal[];
}

/**
 * Reason why the org has rejected one of several records in a request. Its error code is called `statusCode`,
 * but `errorCode` in responses about a single record.
 */
interface CollectionRefusal extends Refusal {
  statusCode?: string;
}

const localFields = [
  '__local__',
  '__locally_created__',
  '__locally_deleted__',
  '__locally_updated__',
  '__rejected_fields__',
  '__sync_id__',
  'fechaCreacion',
  'attributes',
] as const;

/**
 * Client for the org's REST and Apex REST APIs. Failed requests reject with an `HttpFailure`; callers tell
 * the user.
 */
@Injectable({ providedIn: 'root' })
export class HttpService {
  readonly sfApiv = 'v53.0';
  /** Access token of the signed-in user. */
  token = '';

  private readonly http = inject(NativeHttp);
  private readonly events = inject(EventsService);
  private readonly pages = inject(PagesService);
  private readonly stores = inject(Stores);
  private readonly hiddenFields = inject(HiddenFieldsService);
  private readonly clock = inject(OrgClock);
  /** Cancels the requests of the signed-in user that only read. */
  private readingController = new AbortController();

  login(form: Record<string, string>): Promise<HttpAnswer> {
    this.hiddenFields.forget();
    return this.http.request({
      method: 'POST',
      url: environment.sfUrl,
      body: new URLSearchParams(form),
    });
  }

  /**
   * Cancels all running requests that only read. Call this at the sign-out, so that no response arrives when
   * the in-memory stores belong to the next user. For saves, the sign-out calls `Stores.waitForSaves`.
   */
  cancelReading(): void {
    this.readingController.abort();
    this.readingController = new AbortController();
  }

  /**
   * Returns the first page of a query. Leaves out fields that the user's profile can't access. If a download
   * finds more records than its limit allows, returns the newest ones.
   */
  async get<T = Row>(soql: string): Promise<QueryAnswer<T>> {
    const visibleSoql = this.hiddenFields.visibleQuery(soql);
    try {
      const answer = await this.query<T>(visibleSoql);
      return answer.totalSize === 10_000 && isSortable(visibleSoql)
        ? await this.queryNewest(visibleSoql, answer)
        : answer;
    } catch (error) {
      this.hiddenFields.noteHiddenField(error, visibleSoql);
      if (this.hiddenFields.visibleQuery(soql) === visibleSoql) throw error;
      return this.get(soql);
    }
  }

  private async query<T>(soql: string): Promise<QueryAnswer<T>> {
    const text = this.queryFormatter(soql);
    return this.handleResponse(await this.send('GET', `${this.dataUrl}/query/?q=${text}`));
  }

  /**
   * Repeats a query that has reached its limit, but asks for the newest records. Returns the previous response if
   * the org refuses to sort them.
   */
  private async queryNewest<T>(soql: string, previous: QueryAnswer<T>): Promise<QueryAnswer<T>> {
    try {
      return await this.query(soql.replace(downloadLimit, ' ORDER BY CreatedDate DESC$&'));
    } catch (error) {
      if (isRefusal(error)) return previous;
      throw error;
    }
  }

  /** Runs a query and returns the records of all pages, in the order of the org's response. */
  async getAll<T = Row>(soql: string): Promise<T[]> {
    const first = await this.get<T>(soql);
    return [...first.records, ...(await this.getFurtherRecords<T>(first))];
  }

  /** Fetches fields of a record from the org. Returns undefined if the record no longer exists. */
  async getRecord<T = Row>(
    object: string,
    id: string,
    fields: readonly string[],
  ): Promise<T | undefined> {
    const [record] = await this.getAll<T>(
      `SELECT ${fields.join(', ')} FROM ${object} WHERE Id = ${soqlText(id)}`,
    );
    return record;
  }

  /** Fetches the remaining pages of a query. Any page can be shorter than the first. */
  async getFurtherRecords<T = Row>(first: QueryAnswer<T>): Promise<T[]> {
    if (!first.nextRecordsUrl) return [];
    const size = offsetIn(first.nextRecordsUrl);
    const pages = await this.downloadAdditionalData(first);
    const records = await Promise.all(
      pages.map(({ data }, index) =>
        this.fillPage<T>(JSON.parse(data), Math.min(size, first.totalSize - size * (index + 1))),
      ),
    );
    return records.flat();
  }

  /**
   * Returns the `size` records that belong to a page. If the org has sent fewer, fetches the missing ones
   * with further requests.
   */
  private async fillPage<T>(page: QueryAnswer<T>, size: number): Promise<T[]> {
    const records = [...page.records];
    let last = page;
    while (last.nextRecordsUrl && records.length < size) {
      // Avoid an endless loop if the org keeps announcing records but sends none.
      if (!last.records.length) throw new Error('The org announced records, but sent none');
      const next = last.nextRecordsUrl.split('/').at(-1)!;
      last = JSON.parse((await this.getAdditionalData(next)).data) as QueryAnswer<T>;
      records.push(...last.records);
    }
    return records.slice(0, size);
  }

  /**
   * Fetches all remaining pages at the same time. `nextRecordsUrl` ends with the ID of the query, a hyphen
   * and the number of records on a page, such as "01gAAA-2000".
   */
  downloadAdditionalData({
    nextRecordsUrl = '',
    totalSize,
  }: QueryAnswer<unknown>): Promise<HttpAnswer[]> {
    const size = offsetIn(nextRecordsUrl);
    const [locator] = nextRecordsUrl.slice(nextRecordsUrl.lastIndexOf('/') + 1).split('-');
    const pages: Promise<HttpAnswer>[] = [];
    for (let offset = size; size > 0 && offset < totalSize; offset += size)
      pages.push(this.getAdditionalData(`${locator}-${offset}`));
    return Promise.all(pages);
  }

  getAdditionalData(locatorAndOffset: string): Promise<HttpAnswer> {
    return this.send('GET', `${this.dataUrl}/query/${locatorAndOffset}`);
  }

  async createRecord(object: string, record: object): Promise<CreateAnswer> {
    const address = `${this.dataUrl}/sobjects/${object}`;
    const fields = this.hiddenFields.visibleRecord(object, withoutEmptyTexts(record));
    const answer = await this.send('POST', address, fields);
    const created = this.handleResponse<CreateAnswer | null>(answer);
    if (!created?.id) throw new Error('The org gave no id');
    return created;
  }

  /** Creates all records or none, in one request. */
  async createRecords(object: string, records: object[]): Promise<CreateAnswer[]> {
    const answers = this.handleResponse<CreateAnswer[]>(
      await this.send('POST', `${this.dataUrl}/composite/sobjects`, {
        allOrNone: true,
        records: records.map((record) => ({
          attributes: { type: object },
          ...this.hiddenFields.visibleRecord(object, withoutEmptyTexts(record)),
        })),
      }),
    );
    if (answers.length !== records.length) throw new Error('The org has not answered for each');
    const refusals = answers.flatMap(({ errors = [] }) => errors);
    if (answers.some(({ success }) => !success))
      throw new HttpFailure(400, JSON.stringify(refusals.filter(isOwnRefusal).map(toRefusal)));
    return answers;
  }

  /** Updates fields of a record. `path` is the object's name, "/" and the record's ID. */
  async updateRecord(path: string, fields: object): Promise<void> {
    const address = `${this.dataUrl}/sobjects/${path}`;
    this.expectNoContent(await this.send('PATCH', address, withoutEmptyTexts(fields)));
  }

  async deleteRecord(object: string, id: string): Promise<void> {
    this.expectNoContent(await this.send('DELETE', `${this.dataUrl}/sobjects/${object}/${id}`));
  }

  /** Fetches the org's descriptions of an object's fields. */
  async getObjectFields<T>(object: string): Promise<T> {
    const { data } = await this.send('GET', `${this.dataUrl}/sobjects/${object}/describe`);
    return (JSON.parse(data) as { fields: T }).fields;
  }

  /**
   * Calls an Apex REST service with GET. `route` is the name of the service with its path and query string,
   * which the caller has to encode.
   */
  async getApexRest<T>(route: string): Promise<T> {
    return this.handleResponse(await this.send('GET', `${environment.apiUrl}/apexrest/${route}`));
  }

  async postApexRest<T>(route: string, body: object): Promise<T> {
    return this.handleResponse(
      await this.send('POST', `${environment.apiUrl}/apexrest/${route}`, body),
    );
  }

  /** Deletes the fields that only exist on the tablet from the given record, and returns the same record. */
  cleanObj<T extends object>(record: T): T {
    for (const field of localFields) delete (record as Row)[field];
    return record;
  }

  /**
   * Encodes a query for a URL, with "+" for each space. Also encodes other special characters, because iPads
   * reject accents and change apostrophes in URLs. Decodes a query without spaces first, because it is
   * already encoded.
   */
  queryFormatter(soql: string): string {
    const text = soql.includes(' ') ? soql : decodeURIComponent(soql);
    return new URLSearchParams([['', text]]).toString().slice(1);
  }

  /**
   * Parses the JSON in the body of a response. Returns an empty text if the body is empty, and null if there
   * is no body.
   */
  handleResponse<T>({ data }: { data?: string }): T {
    return (data ? JSON.parse(data) : (data ?? null)) as T;
  }

  /**
   * Throws unless the status is 204, with which the org confirms a change. The login page of a bar's Wi-Fi
   * can answer in place of the org, with status 200.
   */
  private expectNoContent({ status, data }: HttpAnswer): void {
    if (status !== 204) throw new HttpFailure(status, data);
  }

  private get dataUrl(): string {
    return `${environment.apiUrl}/data/${this.sfApiv}`;
  }

  /** Retries twice when another save has locked the record. */
  private async retryWhileLocked<T>(send: () => Promise<T>): Promise<T> {
    for (const pause of [500, 1500])
      try {
        return await send();
      } catch (error) {
        if (refusalsOf(error)[0]?.errorCode !== 'UNABLE_TO_LOCK_ROW') throw error;
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    return send();
  }

  private send(method: HttpRequest['method'], url: string, body?: object): Promise<HttpAnswer> {
    return isChange(method, url)
      ? this.stores.whileSaving(() => this.request({ method, url, body }))
      : this.request({ method, url, body, signal: this.readingController.signal });
  }

  private async request(request: HttpRequest): Promise<HttpAnswer> {
    if (this.pages.isSignedOut) throw new Error('The user who started this has signed out');
    const { token } = this;
    const headers = {
      Authorization: `Bearer ${token}`,
      ...(request.body !== undefined && savingHeaders),
    };
    const timeout = queryUrlPattern.test(request.url) ? queryTimeout : undefined;
    const requestTime = Date.now();
    try {
      const answer = await this.retryWhileLocked(() =>
        this.http.request({ ...request, headers, timeout }),
      );
      this.clock.set(answer.date, requestTime);
      return answer;
    } catch (error) {
      if (isSessionOver(error) && token === this.token) this.events.event.next('sessionOver');
      throw error;
    }
  }
}

/** Replaces empty texts with null, because the org rejects an empty text as a date, number or reference. */
const withoutEmptyTexts = (record: object) =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [name, value === '' ? null : value]),
  );

const toRefusal = ({ statusCode, ...refusal }: CollectionRefusal): Refusal => ({
  errorCode: statusCode,
  ...refusal,
});

/**
 * Whether the org has rejected a record because of the record itself. If one of several records is rejected,
 * the org creates none of them, and also reports an error for each valid one.
 */
const isOwnRefusal = ({ statusCode }: CollectionRefusal) =>
  statusCode !== 'ALL_OR_NONE_OPERATION_ROLLED_BACK';

/** Apex services that only read, although they are called with POST. */
const readOnlyPostServices = [
  'getCampanias',
  'home',
  'postCalculoReparto',
  'postConsultaStock',
  'verTodo',
];

/** Apex services that change data, although they are called with GET. */
const changingGetServices = [
  'crearComentarioAccount',
  'crearNoteVisit',
  'deleteRutasPdv',
  'sendEmailServ',
  'sendEmailToOwnerServ',
];

/**
 * Whether a request changes data. The services for comments and notes change nothing if they get an empty
 * text: they only return the existing comments or notes.
 */
export function isChange(method: HttpRequest['method'], url: string): boolean {
  const service = /\/apexrest\/(\w+)/.exec(url)?.[1] ?? '';
  return method === 'GET'
    ? changingGetServices.includes(service) && !/&texto\w+=&/.test(url)
    : !readOnlyPostServices.includes(service);
}

/**
 * Headers of requests that save records. The org has rules against duplicates. Some of them only warn, and let
 * users save the record nevertheless. Without this header, the org would reject the record.
 */
const savingHeaders = { 'Sforce-Duplicate-Rule-Header': 'allowSave=true' };

/** End of most downloads. Without an order, the org returns any 10,000 of the records, old or new. */
const downloadLimit = / LIMIT 10000$/;

/**
 * Objects whose newest records are not the most important ones, because their records have to fit together. For
 * example, a segmentation is useless without its point of sale, and a product without the older categories above it.
 */
const unsortedObjects = [
  'Account',
  'KX_obj_segmentacion__c',
  'KX_obj_relPdvDis__c',
  'KX_obj_jerarquiaMateriales__c',
  'Velmo_obj_segmentadorCanal__c',
];

/** Whether a query is a download whose records have no order, but can be sorted by their age. */
const isSortable = (soql: string) =>
  downloadLimit.test(soql) &&
  !/ ORDER BY /i.test(soql) &&
  !unsortedObjects.includes(/ FROM (\w+)/i.exec(soql)?.[1] ?? '');

const offsetIn = (nextRecordsUrl: string) => parseInt(nextRecordsUrl.split('-').at(-1)!, 10);

/** Matches the URLs of queries that can take long: all except those for a single record. */
const queryUrlPattern = /\/(query|verTodo)\b(?!.*\+WHERE\+Id\+%3D\+)/;
/**
 * Timeout for these queries, in milliseconds. Slightly longer than the two minutes that the org allows for a query.
 */
const queryTimeout = 130_000;
