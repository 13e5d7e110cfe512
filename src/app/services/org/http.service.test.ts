import { TestBed } from '@angular/core/testing';
import { HttpFailure, NativeHttp, type HttpRequest } from '../../device/native-http';
import { Stores } from '../screen/stores';
import { HiddenFieldsService } from './hidden-fields.service';
import { HttpService } from './http.service';

describe('HttpService', () => {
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
  ])('encodes the query %s', async (soql, sent) => {
    await http.get(soql);
    expect(addresses()).toEqual([`GET /data/v53.0/query/?q=${sent}`]);
    expect(request.mock.calls[0][0].headers).toEqual({ Authorization: 'Bearer T' });
  });

  it.each([
    [4500, 2000, ['2000', '4000']],
    [4000, 2000, ['2000']],
    [3, 1, ['1', '2']],
  ])(
    'fetches all %i records if there are %i per page, and requests the pages after the first at the same time',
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

  it('fetches the missing records if the org returns a page that is shorter than the first', async () => {
    // The query has ten records, four per page. The org splits the second page into parts of two, one and one
    // records.
    const sizes: Record<number, number> = { 0: 4, 4: 2, 6: 1, 7: 1, 8: 2 };
    request.mockImplementation(async ({ url }) => {
      const from = Number(/-(\d+)$/.exec(url)?.[1] ?? 0);
      const next = from + sizes[from];
      const records = Array.from({ length: sizes[from] }, (_, index) => from + index);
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

  it('rejects if a page is empty although the org has announced more records', async () => {
    const nextRecordsUrl = '/services/data/v53.0/query/01gA-2';
    request.mockImplementation(async ({ url }) => {
      const records = url.includes('?q=') ? [1, 2] : [];
      return { status: 200, data: JSON.stringify({ totalSize: 4, records, nextRecordsUrl }) };
    });
    await expect(http.getAll('SELECT Id FROM A')).rejects.toThrow('sent none');
  });

  it.each([
    ['SELECT Id FROM Event WHERE A = 1 LIMIT 10000', 10_000, 'newest'],
    ['SELECT Id FROM Event WHERE A = 1 LIMIT 10000', 9999, 'any'],
    ['SELECT Id FROM Event', 10_000, 'any'],
    ['SELECT Id FROM Event ORDER BY Id LIMIT 10000', 10_000, 'any'],
    ['SELECT Id FROM KX_obj_segmentacion__c LIMIT 10000', 10_000, 'any'],
  ])('if "%s" finds %i records, returns the %s ones', async (soql, totalSize, returned) => {
    const sortedUrl = /WHERE\+A\+%3D\+1\+ORDER\+BY\+CreatedDate\+DESC\+LIMIT\+10000$/;
    const answer = (url: string) => ({
      totalSize,
      records: [sortedUrl.test(url) ? 'newest' : 'any'],
    });
    request.mockImplementation(async ({ url }) => ({
      status: 200,
      data: JSON.stringify(answer(url)),
    }));
    expect((await http.get(soql)).records).toEqual([returned]);
  });

  it.each([
    [new HttpFailure(400, '[{"errorCode":"QUERY_TIMEOUT"}]'), 'keeps the first response'],
    [new HttpFailure(0, 'No answer'), 'fails'],
  ])(
    'if the query for the newest records ends with "%s", the download %s',
    async (failure, result) => {
      const first = { totalSize: 10_000, records: [1] };
      request
        .mockResolvedValueOnce({ status: 200, data: JSON.stringify(first) })
        .mockRejectedValueOnce(failure);
      const answer = http.get('SELECT Id FROM Event LIMIT 10000');
      if (result === 'fails') await expect(answer).rejects.toBe(failure);
      else expect(await answer).toEqual(first);
    },
  );

  it.each([
    [
      'English',
      {
        Nif: "\nERROR at Row:1:Column:8\nNo such column 'Nif' on entity 'Account'. If you are attempting to use a custom field, be sure to append the '__c' after the custom field name.",
        Mail: "No such column 'Mail' on entity 'Contact'.",
        Dis__r:
          "Didn't understand relationship 'Dis__r' in field path. If you are attempting to use a custom relationship, be sure to append the '__r' after the custom relationship name.",
      },
    ],
    [
      'Spanish',
      {
        Nif: "\nSELECT 'x'\nERROR en fila:1:columna:8\nNo existe la columna 'Nif'. Si es un campo personalizado, añada '__c'.",
        Mail: "La columna 'Mail' no existe en la entidad 'Contact'. Añada '__c'.",
        Dis__r: "No se entiende la relación 'Dis__r'. Añada '__r' a su nombre.",
      },
    ],
  ])(
    'leaves out fields that the user’s profile cannot access after the org has rejected them once in %s',
    async (_, messages) => {
      const errorMessages: Record<string, string> = messages;
      request.mockImplementation(async ({ url, body }) => {
        const sent = url.split('/services')[1] + JSON.stringify(body);
        const hidden = Object.keys(errorMessages).find((field) =>
          new RegExp(`\\b${field}\\b`).test(sent),
        );
        if (!hidden) return { status: 200, data: '{"records":[{"Id":"1"}],"id":"1"}' };
        const refusal = { errorCode: 'INVALID_FIELD', message: errorMessages[hidden] };
        throw new HttpFailure(400, JSON.stringify([refusal]));
      });
      const sentQueries = [
        ['SELECT Id, Nif, Name FROM Account ORDER BY Nif', 2, 'SELECT+Id%2C+Name+FROM+Account'],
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

      // A hidden field is sent if it has a value. Otherwise, the user would not notice that their input is
      // lost.
      await http.createRecord('Account', { Name: 'Bar', Nif: '', Fax: '' });
      expect(request.mock.lastCall![0].body).toEqual({ Name: 'Bar', Fax: null });
      await expect(http.createRecord('Account', { Name: 'Bar', Nif: 'B1' })).rejects.toThrow();

      const { names } = TestBed.inject(HiddenFieldsService);
      expect([...names()]).toEqual(['Account.Nif', 'Contact.Mail', 'Event.Dis__r']);
      await http.login({}).catch(() => undefined);
      expect(names().size).toBe(0);
    },
  );

  it('waits longer for a list than for a single record, which the org always finds quickly', async () => {
    await http.getAll('SELECT Id FROM Event').catch(() => undefined);
    await http.getRecord('Event', '00U', ['Id']).catch(() => undefined);
    expect(request.mock.calls.map(([{ timeout }]) => timeout)).toEqual([130_000, undefined]);
  });

  it('does not regard a field as hidden if the org only refuses to filter by it', async () => {
    const message = "field 'Name' can not be filtered in a query call";
    const refusal = JSON.stringify([{ errorCode: 'INVALID_FIELD', message }]);
    request.mockRejectedValue(new HttpFailure(400, refusal));
    await expect(http.get("SELECT Name FROM Account WHERE Name = 'x'")).rejects.toThrow();
    expect(TestBed.inject(HiddenFieldsService).names().size).toBe(0);
  });

  it('repeats a save if another save has locked the record, and sends null for empty texts', async () => {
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

  it('uses the correct URLs for records and Apex REST services', async () => {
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

  it('treats a save as failed if status 200 comes with an unexpected response, such as the login page of a Wi-Fi', async () => {
    for (const data of ['', '{}', '<html>']) {
      request.mockResolvedValue({ status: 200, data });
      await expect(http.createRecord('Event', {})).rejects.toThrow();
      await expect(http.updateRecord('Event/1', {})).rejects.toThrow();
      await expect(http.deleteRecord('Event', '1')).rejects.toThrow();
    }
  });

  it.each([
    ['updating a record', true, () => http.updateRecord('Event/00U', {})],
    ['creating records', true, () => http.createRecords('Event', [])],
    ['calling a new service with POST', true, () => http.postApexRest('guardarAlgo', {})],
    ['deleting a route', true, () => http.getApexRest('deleteRutasPdv/?id=1')],
    [
      'adding a note',
      true,
      () => http.getApexRest('crearNoteVisit?idVisita=1&textoNota=Hoy&idNota='),
    ],
    [
      'listing notes',
      false,
      () => http.getApexRest('crearNoteVisit?idVisita=1&textoNota=&idNota='),
    ],
    ['running a query', false, () => http.postApexRest('verTodo', [])],
    ['describing an object', false, () => http.getObjectFields('Event')],
  ])('%s counts as a save in progress: %s', async (_, isChange, send) => {
    const stores = TestBed.inject(Stores);
    const answer = send().catch(() => undefined);
    expect(stores.isSaving).toBe(isChange);
    await answer;
    expect(stores.isSaving).toBe(false);
  });

  it('does not parse JSON inside a JSON string, and returns an empty text for an empty body, but null if there is no body', () => {
    expect(http.handleResponse({ data: '"{\\"a\\":1}"' })).toBe('{"a":1}');
    expect(http.handleResponse({ data: '' })).toBe('');
    expect(http.handleResponse({})).toBeNull();
  });

  it('cancels running queries at the sign-out, but neither saves nor queries of the next user', async () => {
    await http.get('SELECT Id FROM A');
    await http.postApexRest('gestionRutaPdv', {});
    http.cancelReading();
    await http.get('SELECT Id FROM A');
    expect(request.mock.calls.map(([{ signal }]) => signal?.aborted)).toEqual([
      true,
      undefined,
      false,
    ]);
  });

  it('passes a failure to the caller unchanged', async () => {
    const failure = new HttpFailure(401, '[{"errorCode":"INVALID_SESSION_ID"}]');
    request.mockRejectedValue(failure);
    await expect(http.getApexRest('home')).rejects.toBe(failure);
  });

  it('cleanObj deletes the fields that only exist on the tablet, and changes the given record itself instead of a copy', () => {
    const record = { Id: '1', __local__: true, attributes: {}, fechaCreacion: '', _soupEntryId: 2 };
    expect(http.cleanObj(record)).toBe(record);
    expect(record).toEqual({ Id: '1', _soupEntryId: 2 });
  });
});
