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
import { isSessionOver, refusalsOf, type Refusal } from '../utils/messages';
import { soqlText } from '../utils/soql-text';
import { HiddenFieldsService } from './hidden-fields.service';

interface QueryAnswer<T = Row> {
  /** Records of all pages together. */
  totalSize: number;
  records: T[];
  nextRecordsUrl?: string;
}

interface CreateAnswer {
  id: string;
  success: boolean;
  errors?: CollectionRefusal[];
}

/** In answers about several records the code has another name. */
interface CollectionRefusal extends Refusal {
  statusCode?: string;
}

/** Between these two, in milliseconds, the org's clock stands. */
export interface OrgTime {
  from: number;
  until: number;
}

/** Whether a record was made in that time, or so many milliseconds later. Never where one of its ends is unknown. */
export function isMadeIn(
  { from, until }: Partial<OrgTime>,
  { CreatedDate = '' }: { CreatedDate?: string },
  more = 0,
): boolean {
  const time = Date.parse(CreatedDate);
  // The org keeps whole seconds.
  return !!from && !!until && time > from - 1000 && time <= until + more;
}

const localFields = [
  '__local__',
  '__locally_created__',
  '__locally_deleted__',
  '__locally_updated__',
  '__sync_id__',
  'fechaCreacion',
  'attributes',
] as const;

/**
 * The road to the org's REST and Apex REST interfaces. It shows nothing to the user: a request that
 * fails, fails at its caller with an `HttpFailure`.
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
  private readonly hidden = inject(HiddenFieldsService);
  /** Of the last answer that told it: the org's time, and the tablet's at its request and its arrival. */
  private heard?: { org: number; asked: number; answered: number };

  login(form: Record<string, string>): Promise<HttpAnswer> {
    this.hidden.forget();
    return this.http.request({
      method: 'POST',
      url: environment.sfUrl,
      body: new URLSearchParams(form),
    });
  }

  /** The first page of a query's answer. What the user's profile may not see is left out. */
  async get<T = Row>(soql: string): Promise<QueryAnswer<T>> {
    const visible = this.hidden.visibleQuery(soql);
    const text = this.queryFormatter(visible);
    try {
      return this.handleResponse(await this.send('GET', `${this.data}/query/?q=${text}`));
    } catch (error) {
      this.hidden.note(error, visible);
      if (this.hidden.visibleQuery(soql) === visible) throw error;
      return this.get(soql);
    }
  }

  /** The records of every page, in the org's order. */
  async getAll<T = Row>(soql: string): Promise<T[]> {
    const first = await this.get<T>(soql);
    return [...first.records, ...(await this.getFurtherRecords<T>(first))];
  }

  /** These fields of a record as the org has it now; nothing where it is gone. */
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

  /** What follows the first page of an answer. The org may have made any page shorter than the first. */
  async getFurtherRecords<T = Row>(first: QueryAnswer<T>): Promise<T[]> {
    if (!first.nextRecordsUrl) return [];
    const size = offsetIn(first.nextRecordsUrl);
    const pages = await this.downloadAdditionalData(first);
    const records = await Promise.all(
      pages.map(({ data }, at) =>
        this.fillPage<T>(JSON.parse(data), Math.min(size, first.totalSize - size * (at + 1))),
      ),
    );
    return records.flat();
  }

  /** The records of a page up to that number. Those that it lacks follow one after the other. */
  private async fillPage<T>(page: QueryAnswer<T>, size: number): Promise<T[]> {
    const records = [...page.records];
    let last = page;
    while (last.nextRecordsUrl && records.length < size) {
      // Without this check, an org that keeps announcing records would be asked forever.
      if (!last.records.length) throw new Error('The org announced records, but sent none');
      const next = last.nextRecordsUrl.split('/').at(-1)!;
      last = JSON.parse((await this.getAdditionalData(next)).data) as QueryAnswer<T>;
      records.push(...last.records);
    }
    return records.slice(0, size);
  }

  /**
   * Asks for all further pages at once. The address of the next page ends in a locator, a hyphen and
   * the number of records on a page.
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
    return this.send('GET', `${this.data}/query/${locatorAndOffset}`);
  }

  /** Nothing where no answer has told it. */
  get orgTime(): OrgTime | undefined {
    if (!this.heard) return undefined;
    const { org, asked, answered } = this.heard;
    const now = Date.now();
    // Answers tell whole seconds.
    return { from: org + now - answered, until: org + 1000 + now - asked };
  }

  async createRecord(object: string, record: object): Promise<CreateAnswer> {
    const address = `${this.data}/sobjects/${object}`;
    const fields = this.hidden.visibleRecord(object, withoutEmptyTexts(record));
    const answer = await this.send('POST', address, fields);
    const created = this.handleResponse<CreateAnswer | null>(answer);
    if (!created?.id) throw new Error('The org gave no id');
    return created;
  }

  /** Creates all of them or none, in one request. */
  async createRecords(object: string, records: object[]): Promise<CreateAnswer[]> {
    const answers = this.handleResponse<CreateAnswer[]>(
      await this.send('POST', `${this.data}/composite/sobjects`, {
        allOrNone: true,
        records: records.map((record) => ({
          attributes: { type: object },
          ...this.hidden.visibleRecord(object, withoutEmptyTexts(record)),
        })),
      }),
    );
    if (answers.length !== records.length) throw new Error('The org has not answered for each');
    const refusals = answers.flatMap(({ errors = [] }) => errors);
    if (answers.some(({ success }) => !success))
      throw new HttpFailure(400, JSON.stringify(refusals.filter(isReason).map(inOneForm)));
    return answers;
  }

  /** `path` is the object's name, "/" and the record's id. */
  async updateRecord(path: string, fields: object): Promise<void> {
    const address = `${this.data}/sobjects/${path}`;
    this.expectDone(await this.send('PATCH', address, withoutEmptyTexts(fields)));
  }

  async deleteRecord(object: string, id: string): Promise<void> {
    this.expectDone(await this.send('DELETE', `${this.data}/sobjects/${object}/${id}`));
  }

  /** What the org says of an object's fields. */
  async getObjectFields<T>(object: string): Promise<T> {
    const { data } = await this.send('GET', `${this.data}/sobjects/${object}/describe`);
    return (JSON.parse(data) as { fields: T }).fields;
  }

  /** The route goes out as given, with the path and query text that its caller put behind the name. */
  async getApexRest<T>(route: string): Promise<T> {
    return this.handleResponse(await this.send('GET', `${environment.apiUrl}/apexrest/${route}`));
  }

  async postApexRest<T>(route: string, body: object): Promise<T> {
    return this.handleResponse(
      await this.send('POST', `${environment.apiUrl}/apexrest/${route}`, body),
    );
  }

  /** Takes the tablet's own fields out of the record itself and gives the same record back. */
  cleanObj<T extends object>(record: T): T {
    for (const field of localFields) delete (record as Row)[field];
    return record;
  }

  /**
   * Encodes a query for an address, with "+" for each blank. Every other sign is encoded too, because iPads refuse
   * accents and change apostrophes. A query without any blank is already encoded.
   */
  queryFormatter(soql: string): string {
    const text = soql.includes(' ') ? soql : decodeURIComponent(soql);
    return new URLSearchParams([['', text]]).toString().slice(1);
  }

  /** An empty body is the empty text, an answer without a body null. */
  handleResponse<T>({ data }: { data?: string }): T {
    return (data ? JSON.parse(data) : (data ?? null)) as T;
  }

  /** The network of a bar answers in the org's place as if all was well. The org has a word of its own for it. */
  private expectDone({ status, data }: HttpAnswer): void {
    if (status !== 204) throw new HttpFailure(status, data);
  }

  private get data(): string {
    return `${environment.apiUrl}/data/${this.sfApiv}`;
  }

  /** A colleague's save keeps others from a record for a moment. */
  private async unlessLocked<T>(send: () => Promise<T>): Promise<T> {
    for (const pause of [500, 1500])
      try {
        return await send();
      } catch (error) {
        if (refusalsOf(error)[0]?.errorCode !== 'UNABLE_TO_LOCK_ROW') throw error;
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    return send();
  }

  private async send(
    method: HttpRequest['method'],
    url: string,
    body?: object,
  ): Promise<HttpAnswer> {
    if (this.pages.isSignedOut) throw new Error('The user who started this has signed out');
    const { token } = this;
    const headers = { Authorization: `Bearer ${token}` };
    const patience = isQuery.test(url) ? queryPatience : undefined;
    const asked = Date.now();
    const change = isChange.test(url) ? { url } : undefined;
    if (change) this.stores.inSaving.add(change);
    try {
      const answer = await this.unlessLocked(() =>
        this.http.request({ method, url, headers, body, patience }),
      );
      const org = Date.parse(answer.date ?? '');
      if (org) this.heard = { org, asked, answered: Date.now() };
      return answer;
    } catch (error) {
      if (isSessionOver(error) && token === this.token) this.events.event.next('sessionOver');
      throw error;
    } finally {
      if (change) {
        this.stores.inSaving.delete(change);
        this.stores.saves++;
      }
    }
  }
}

/** The org refuses a date, a number or a reference that is an empty text. Null is right for every field. */
const withoutEmptyTexts = (record: object) =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [name, value === '' ? null : value]),
  );

const inOneForm = ({ statusCode, ...refusal }: CollectionRefusal): Refusal => ({
  errorCode: statusCode,
  ...refusal,
});

/** The others were only taken back with it. */
const isReason = ({ statusCode }: CollectionRefusal) =>
  statusCode !== 'ALL_OR_NONE_OPERATION_ROLLED_BACK';

/**
 * Whatever the method: some of the org's services change things when they are merely asked. Those that keep texts only
 * list them where no text is given.
 */
const isChange =
  /\/(apexrest\/(crear(?!.*&texto\w+=&)|delete|File|gestion|post|send)|sobjects\b(?!\/\w+\/describe))/;

const offsetIn = (nextRecordsUrl: string) => parseInt(nextRecordsUrl.split('-').at(-1)!, 10);

const isQuery = /\/(query|verTodo)\b/;
/** The org may think about a query for two minutes. */
const queryPatience = 130_000;
