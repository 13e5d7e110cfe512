import { createServer, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { TestBed } from '@angular/core/testing';
import { NativeHttp, type HttpRequest } from './native-http';

describe('NativeHttp', () => {
  let server: Server;
  let respond: (response: ServerResponse) => void;
  const sendRequest = (request: Partial<HttpRequest> = {}) =>
    TestBed.inject(NativeHttp).request({
      method: 'GET',
      url: `http://localhost:${(server.address() as AddressInfo).port}`,
      timeout: 200,
      ...request,
    });

  beforeAll(async () => {
    server = createServer((_, response) => respond(response));
    await new Promise<void>((resolve) => server.listen(0, resolve));
  });
  afterAll(() => server.close());

  it('accepts a slow response as long as data keeps arriving', async () => {
    respond = (response) => {
      let parts = 0;
      const timer = setInterval(() => {
        response.write('ñ');
        if (++parts < 20) return;
        clearInterval(timer);
        response.end();
      }, 100);
    };
    // The timeout is shorter than the whole response, but much longer than each pause in it.
    expect(await sendRequest({ timeout: 1500 })).toMatchObject({
      status: 200,
      data: 'ñ'.repeat(20),
    });
  });

  it('rejects as soon as the request is cancelled', async () => {
    respond = () => undefined;
    const connection = new AbortController();
    const { signal } = connection;
    const cancelled = sendRequest({ signal, timeout: 60_000 });
    connection.abort();
    await expect(cancelled).rejects.toThrow('Cancelled');
    await expect(sendRequest({ signal })).rejects.toThrow();
  });

  it('waits longer for the response to a request with a large body', async () => {
    respond = (response) => {
      setTimeout(() => response.end('ñ'), 400);
    };
    const body = 'x'.repeat(50_000);
    expect(await sendRequest({ method: 'POST', body })).toMatchObject({ data: 'ñ' });
    await expect(sendRequest({ method: 'POST', body: 'x' })).rejects.toMatchObject({ status: 0 });
  });

  it('still reads the response if the tablet was asleep when the request timed out', async () => {
    respond = (response) => {
      setTimeout(() => response.end('ñ'), 400);
    };
    const response = sendRequest();
    const now = performance.now.bind(performance);
    vi.spyOn(performance, 'now').mockImplementation(() => now() + 60_000);
    expect(await response).toMatchObject({ data: 'ñ' });
    vi.restoreAllMocks();
  });

  it.each<[string, typeof respond]>([
    ['the server does not respond', () => undefined],
    ['the response stops halfway', (response) => response.write('{')],
    [
      'the connection breaks during the response',
      (response) => {
        response.write('{');
        setTimeout(() => response.destroy(), 20);
      },
    ],
  ])('rejects with status 0 if %s', async (_, reply) => {
    respond = reply;
    await expect(sendRequest()).rejects.toMatchObject({ status: 0 });
  });
});
