import { inject, Injectable } from '@angular/core';
import { environment } from '../../environments/environment';
import { HttpFailure, NativeHttp, type HttpAnswer, type HttpRequest } from '../device/native-http';
import type { Row } from '../models/record';
import { Stores } from './data/stores';
import { EventsService } from './events.service';
import { isSessionOver } from './utils/messages';
import { soqlText } from './utils/soql-text';

export interface QueryAnswer<T = Row> {
  /** Records of all pages together. */
  totalSize: number;
  records: T[];
  nextRecordsUrl?: string;
}

export interface CreateAnswer {
  id: string;
  success: boolean;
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
  private readonly inSaving = inject(Stores).inSaving;
  /** Of the last answer that told it: the org's time, and the tablet's at its request and its arrival. */
  private heard?: { org: number; asked: number; answered: number };

  login(form: Record<string, string>): Promise<HttpAnswer> {
    return this.http.request({
      method: 'POST',
      url: environment.sfUrl,
      body: new URLSearchParams(form),
    });
  }

  /** The first page of a query's answer. */
  async get<T = Row>(soql: string): Promise<QueryAnswer<T>> {
    const text = this.queryFormatter(escapeSigns(soql));
    return this.handleResponse(await this.send('GET', `${this.data}/query/?q=${text}`));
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

  /** What follows the first page of an answer. */
  async getFurtherRecords<T = Row>(first: QueryAnswer<T>): Promise<T[]> {
    if (!first.nextRecordsUrl) return [];
    const pages = await this.downloadAdditionalData(first);
    return pages.flatMap(({ data }) => (JSON.parse(data) as QueryAnswer<T>).records);
  }

  /**
   * Asks for all further pages at once. The address of the next page ends in a locator, a hyphen and
   * the number of records on a page.
   */
  downloadAdditionalData({
    nextRecordsUrl = '',
    totalSize,
  }: QueryAnswer<unknown>): Promise<HttpAnswer[]> {
    const size = parseInt(nextRecordsUrl.slice(nextRecordsUrl.indexOf('-') + 1), 10);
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
    const answer = await this.send('POST', `${this.data}/sobjects/${object}`, record);
    const created = this.handleResponse<CreateAnswer | null>(answer);
    if (!created?.id) throw new Error('The org gave no id');
    return created;
  }

  /** Creates all of them or none, in one request. */
  async createRecords(object: string, records: object[]): Promise<CreateAnswer[]> {
    const answers = this.handleResponse<CreateAnswer[]>(
      await this.send('POST', `${this.data}/composite/sobjects`, {
        allOrNone: true,
        records: records.map((record) => ({ attributes: { type: object }, ...record })),
      }),
    );
    if (answers.length !== records.length || answers.some(({ success }) => !success))
      throw new Error(`The org has refused the records: ${JSON.stringify(answers)}`);
    return answers;
  }

  /** `path` is the object's name, "/" and the record's id. */
  async updateRecord(path: string, fields: object): Promise<void> {
    this.expectDone(await this.send('PATCH', `${this.data}/sobjects/${path}`, fields));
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

  queryFormatter(soql: string): string {
    return soql.replaceAll(' ', '+');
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

  private async send(
    method: HttpRequest['method'],
    url: string,
    body?: object,
  ): Promise<HttpAnswer> {
    const { token } = this;
    const headers = { Authorization: `Bearer ${token}` };
    const patience = isQuery.test(url) ? queryPatience : undefined;
    const asked = Date.now();
    const change = isChange.test(url) ? { url } : undefined;
    if (change) this.inSaving.add(change);
    try {
      const answer = await this.http.request({ method, url, headers, body, patience });
      const org = Date.parse(answer.date ?? '');
      if (org) this.heard = { org, asked, answered: Date.now() };
      return answer;
    } catch (error) {
      if (isSessionOver(error) && token === this.token) this.events.event.next('sessionOver');
      throw error;
    } finally {
      if (change) this.inSaving.delete(change);
    }
  }
}

/**
 * Whatever the method: some of the org's services change things when they are merely asked. Those that keep texts only
 * list them where no text is given.
 */
const isChange =
  /\/(apexrest\/(crear(?!.*&texto\w+=&)|delete|File|gestion|post|send)|sobjects\b(?!\/\w+\/describe))/;

const isQuery = /\/(query|verTodo)\b/;
/** The org may think about a query for two minutes. */
const queryPatience = 130_000;

/**
 * Signs that an address would read in its own way. A query without any blank comes already encoded.
 */
const escapeSigns = (soql: string) =>
  soql.includes(' ') ? soql.replace(/[%&#+]/g, encodeURIComponent) : soql;
