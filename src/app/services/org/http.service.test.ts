import { TestBed } from '@angular/core/testing';
import { HttpFailure, NativeHttp, type HttpRequest } from '../../device/native-http';
import { Stores } from '../screen/stores';
import { HiddenFieldsService } from './hidden-fields.service';
import { HttpService } from './http.service';

describe('the REST client', () => {
  const request = vi.fn<(sent: HttpRequest) => Promise<{ status: number; data?: string }>>();
  let http: HttpService;
  const addresses = () =>
    request.mock.calls.map(([{ method, url }]) => `${method} ${url.split('/services')[1]}`);

  beforeEach(() => {
    request.mockReset().mockResolvedValue({ status: 200, data: '{}' });
    TestBed.configureTestingModule({
      providers: [{ provide: NativeHttp, useValue: { request } }],
    });
    http = TestBed.inject(HttpService);
    http.token = 'T';
  });

  it.each([
    ["SELECT Id FROM A WHERE B = 'ñ'", 'SELECT+Id+FROM+A+WHERE+B+%3D+%27%C3%B1%27'],
    ["WHERE A = '50% & #1+'", 'WHERE+A+%3D+%2750%25+%26+%231%2B%27'],
    ['SELECT%20Id%20FROM%20A', 'SELECT+Id+FROM+A'],
  ])('sends the query %s', async (soql, sent) => {
    await http.get(soql);
    expect(addresses()).toEqual([`GET /data/v53.0/query/?q=${sent}`]);
    expect(request.mock.calls[0][0].headers).toEqual({ Authorization: 'Bearer T' });
  });

  it.each([
    [4500, 2000, ['2000', '4000']],
    [4000, 2000, ['2000']],
    [3, 1, ['1', '2']],
  ])(
    'asks for the further pages of %i records by %i, all at once',
    async (total, size, offsets) => {
      const [first, ...further] = [0, ...offsets.map(Number)].map((offset) => ({
        totalSize: total,
        records: [{ offset }],
        ...(offset === 0 && { nextRecordsUrl: `/services/data/v53.0/query/01gAAA-${size}` }),
      }));
      request.mockImplementation(async ({ url }) => {
        const offset = /-(\d+)$/.exec(url)?.[1];
        const page = offset ? further.find(({ records }) => records[0].offset === +offset) : first;
        return { status: 200, data: JSON.stringify(page) };
      });
      expect(await http.getAll('SELECT Id FROM A')).toEqual(
        [0, ...offsets.map(Number)].map((offset) => ({ offset })),
      );
      expect(addresses().slice(1)).toEqual(
        offsets.map((offset) => `GET /data/v53.0/query/01gAAA-${offset}`),
      );
    },
  );

  it('counts the records of each page, and follows one that the org has made shorter', async () => {
    // Of ten records by four the second page has two, and the next of the same place one at a time.
    const sizes: Record<number, number> = { 0: 4, 4: 2, 6: 1, 7: 1, 8: 2 };
    request.mockImplementation(async ({ url }) => {
      const from = Number(/-(\d+)$/.exec(url)?.[1] ?? 0);
      const next = from + sizes[from];
      const records = Array.from({ length: sizes[from] }, (_, at) => from + at);
      const nextRecordsUrl = next < 10 ? `/services/data/v53.0/query/01gA-${next}` : undefined;
      return {
        status: 200,
        data: JSON.stringify({ totalSize: 10, records, nextRecordsUrl }),
      };
    });
    expect(await http.getAll('SELECT Id FROM A')).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9]);
    expect(
      addresses()
        .slice(1)
        .map((address) => address.split('-')[1]),
    ).toEqual(['4', '8', '6', '7']);
  });

  it('ends a download with an error if a page is empty although more records were announced', async () => {
    const nextRecordsUrl = '/services/data/v53.0/query/01gA-2';
    request.mockImplementation(async ({ url }) => {
      const records = url.includes('?q=') ? [1, 2] : [];
      return { status: 200, data: JSON.stringify({ totalSize: 4, records, nextRecordsUrl }) };
    });
    await expect(http.getAll('SELECT Id FROM A')).rejects.toThrow('sent none');
  });

  it('does without fields that the user’s profile may not see, and asks for none of them twice', async () => {
    const missing: Record<string, string> = {
      Nif: "\nERROR at Row:1:Column:8\nNo such column 'Nif' on entity 'Account'. If you are",
      Mail: "No such column 'Mail' on entity 'Contact'.",
      Dis__r: "Didn't understand relationship 'Dis__r' in field path.",
    };
    request.mockImplementation(async ({ url, body }) => {
      const sent = url.split('/services')[1] + JSON.stringify(body);
      const hidden = Object.keys(missing).find((field) => new RegExp(`\\b${field}\\b`).test(sent));
      if (!hidden) return { status: 200, data: '{"records":[{"Id":"1"}],"id":"1"}' };
      const refusal = { errorCode: 'INVALID_FIELD', message: missing[hidden] };
      throw new HttpFailure(400, JSON.stringify([refusal]));
    });
    const sentQueries = [
      ['SELECT Id, Nif, Name FROM Account', 2, 'SELECT+Id%2C+Name+FROM+Account'],
      ['SELECT Id, Nif FROM Account', 1, 'SELECT+Id+FROM+Account'],
      ['SELECT%20Nif%20FROM%20Account', 1, 'SELECT+Id+FROM+Account'],
      ['SELECT Id FROM Account ORDER BY Nif DESC LIMIT 9', 1, 'SELECT+Id+FROM+Account+LIMIT+9'],
      ['select Id, Who.Mail, Dis__r.Id from Event', 3, 'SELECT+Id+FROM+Event'],
    ] as const;
    for (const [soql, requests, last] of sentQueries) {
      request.mockClear();
      expect(await http.getAll(soql)).toEqual([{ Id: '1' }]);
      expect(request).toHaveBeenCalledTimes(requests);
      expect(addresses().at(-1)).toBe(`GET /data/v53.0/query/?q=${last}`);
    }
    await expect(http.getAll("SELECT Id, Nif FROM Account WHERE Nif = 'x'")).rejects.toThrow();

    // What the user has typed is not left out in silence.
    await http.createRecord('Account', { Name: 'Bar', Nif: '', Fax: '' });
    expect(request.mock.lastCall![0].body).toEqual({ Name: 'Bar', Fax: null });
    await expect(http.createRecord('Account', { Name: 'Bar', Nif: 'B1' })).rejects.toThrow();

    const { names } = TestBed.inject(HiddenFieldsService);
    expect([...names()]).toEqual(['Account.Nif', 'Contact.Mail', 'Event.Dis__r']);
    await http.login({}).catch(() => undefined);
    expect(names().size).toBe(0);
  });

  it('waits for a record that a colleague is saving, and writes null for what is empty', async () => {
    vi.useFakeTimers();
    const locked = JSON.stringify([{ errorCode: 'UNABLE_TO_LOCK_ROW', message: 'locked' }]);
    request
      .mockRejectedValueOnce(new HttpFailure(400, locked))
      .mockResolvedValueOnce({ status: 204 });
    const saved = http.updateRecord('Event/1', { day: '', name: 'a', count: 0 });
    await vi.runAllTimersAsync();
    await saved;
    expect(request).toHaveBeenCalledTimes(2);
    expect(request.mock.calls[1][0].body).toEqual({ day: null, name: 'a', count: 0 });
    vi.useRealTimers();
  });

  it('writes records and calls services at their addresses', async () => {
    request.mockResolvedValueOnce({ status: 201, data: '{"id":"1","success":true}' });
    await http.createRecord('Event', { a: 1 });
    request.mockResolvedValueOnce({ status: 204 }).mockResolvedValueOnce({ status: 204 });
    await http.updateRecord('Event/1', { a: 2 });
    await http.deleteRecord('Event', '1');
    await http.getApexRest('vision360?001');
    await http.postApexRest('verTodo', ['SELECT']);
    expect(addresses()).toEqual([
      'POST /data/v53.0/sobjects/Event',
      'PATCH /data/v53.0/sobjects/Event/1',
      'DELETE /data/v53.0/sobjects/Event/1',
      'GET /apexrest/vision360?001',
      'POST /apexrest/verTodo',
    ]);
  });

  it('takes nothing but the org’s own word for a success', async () => {
    for (const data of ['', '{}', '<html>']) {
      request.mockResolvedValue({ status: 200, data });
      await expect(http.createRecord('Event', {})).rejects.toThrow();
      await expect(http.updateRecord('Event/1', {})).rejects.toThrow();
      await expect(http.deleteRecord('Event', '1')).rejects.toThrow();
    }
  });

  it.each([
    ['a changed record', true, () => http.updateRecord('Event/00U', {})],
    ['new records', true, () => http.createRecords('Event', [])],
    ['a form of a visit', true, () => http.postApexRest('postCheck', {})],
    ['a note', true, () => http.getApexRest('crearNoteVisit?idVisita=1&textoNota=Hoy&idNota=')],
    ['the notes', false, () => http.getApexRest('crearNoteVisit?idVisita=1&textoNota=&idNota=')],
    ['a query', false, () => http.postApexRest('verTodo', [])],
    ['a description', false, () => http.getObjectFields('Event')],
  ])('tells what is being saved: %s %s', async (_, isChange, send) => {
    const { inSaving } = TestBed.inject(Stores);
    const answer = send().catch(() => undefined);
    expect(inSaving.size).toBe(isChange ? 1 : 0);
    await answer;
    expect(inSaving.size).toBe(0);
  });

  it('decodes once, and tells an empty body from none', () => {
    expect(http.handleResponse({ data: '"{\\"a\\":1}"' })).toBe('{"a":1}');
    expect(http.handleResponse({ data: '' })).toBe('');
    expect(http.handleResponse({})).toBeNull();
  });

  it('hands a failure to its caller unchanged', async () => {
    const failure = new HttpFailure(401, '[{"errorCode":"INVALID_SESSION_ID"}]');
    request.mockRejectedValue(failure);
    await expect(http.getApexRest('home')).rejects.toBe(failure);
  });

  it('cleans a record in place of the fields that are the tablet’s own', () => {
    const record = { Id: '1', __local__: true, attributes: {}, fechaCreacion: '', _soupEntryId: 2 };
    expect(http.cleanObj(record)).toBe(record);
    expect(record).toEqual({ Id: '1', _soupEntryId: 2 });
  });
});
