import { inject, Injectable, NgZone } from '@angular/core';
import { Capacitor, CapacitorCookies } from '@capacitor/core';

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  url: string;
  headers?: Record<string, string>;
  /** Body of the request. `URLSearchParams` are sent as a form, all other values as JSON. */
  body?: unknown;
  /** Timeout in milliseconds. It starts again whenever data arrives. */
  timeout?: number;
}

/** A response with a success status. */
export interface HttpAnswer {
  status: number;
  data: string;
  /** Date header: the server's time in whole seconds. Missing if the browser hides the header. */
  date?: string | null;
}

/** Error of a failed request, with the status and text of the response. Status 0 means a lost response. */
export class HttpFailure extends Error {
  constructor(
    readonly status: number,
    readonly error: string,
  ) {
    super(`HTTP status ${status}: ${error.slice(0, 200)}`);
  }
}

/**
 * Slowest expected upload speed, in bytes per millisecond. It extends the timeout, because no response
 * arrives before the whole request has been sent.
 */
const slowestUpload = 50;

/**
 * Sends requests without Angular's HTTP client, so that no interceptor adds the org's token to them. On
 * tablets, the native side performs the web view's `fetch` calls, so cross-origin rules don't apply.
 */
@Injectable({ providedIn: 'root' })
export class NativeHttp {
  private readonly zone = inject(NgZone);

  /** Sends a request and returns the response. A slow response is accepted as long as data keeps arriving. */
  async request({ timeout = 60_000, ...request }: HttpRequest): Promise<HttpAnswer> {
    const connection = new AbortController();
    let timer: ReturnType<typeof setTimeout> | undefined;
    try {
      const text = textToSend(request.body);
      let deadline = performance.now() + timeout + (text?.length ?? 0) / slowestUpload;
      const restartTimeout = () => (deadline = performance.now() + timeout);
      return await new Promise((resolve, reject) => {
        const checkTimeout = () => {
          const remainingTime = deadline - performance.now();
          if (remainingTime > 0) timer = setTimeout(checkTimeout, remainingTime);
          else reject(new Error('No answer'));
        };
        checkTimeout();
        this.send(request, text, connection.signal, restartTimeout).then(resolve, reject);
      });
    } catch (error) {
      throw error instanceof HttpFailure ? error : new HttpFailure(0, (error as Error).message);
    } finally {
      clearTimeout(timer);
      // Tablets ignore this signal. If a response still arrives there, it is discarded.
      connection.abort();
    }
  }

  /**
   * Deletes the cookies of all servers. Tablets store and send cookies despite `credentials: 'omit'`, so a
   * server would mistake the next user for the previous one.
   */
  async clearCookies(): Promise<void> {
    if (Capacitor.isNativePlatform()) await CapacitorCookies.clearAllCookies();
  }

  private async send(
    { method, url, headers, body }: HttpRequest,
    text: string | undefined,
    signal: AbortSignal,
    onData: () => void,
  ): Promise<HttpAnswer> {
    const isForm = body instanceof URLSearchParams;
    const response = await fetch(url, {
      method,
      headers: {
        ...headers,
        ...(body !== undefined && {
          'Content-Type': isForm ? 'application/x-www-form-urlencoded' : 'application/json',
        }),
      },
      body: text,
      credentials: 'omit',
      signal,
    });
    // Inside Angular's zone, each part of the response would trigger change detection.
    const data = await this.zone.runOutsideAngular(() => textOf(response, onData));
    if (!response.ok) throw new HttpFailure(response.status, data);
    return { status: response.status, data, date: response.headers.get('Date') };
  }
}

const textToSend = (body: unknown): string | undefined =>
  body instanceof URLSearchParams ? body.toString() : JSON.stringify(body);

/**
 * Reads a response part by part, and calls back after each part. Observing the stream while the browser reads
 * the text would be slower.
 */
async function textOf({ body }: Response, onData: () => void): Promise<string> {
  const decoder = new TextDecoder();
  const parts = body?.getReader();
  let text = '';
  for (let part = await parts?.read(); part?.value; part = await parts?.read()) {
    onData();
    text += decoder.decode(part.value, { stream: true });
  }
  return text + decoder.decode();
}
