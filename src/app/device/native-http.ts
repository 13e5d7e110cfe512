import { inject, Injectable, NgZone } from '@angular/core';
import { Capacitor, CapacitorCookies } from '@capacitor/core';
import { encodeAddress } from './encode-address';
import { NetworkEvents } from './network';

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  url: string;
  headers?: Record<string, string>;
  /** Body of the request. `URLSearchParams` are sent as form data, all other values as JSON. */
  body?: unknown;
  /** Timeout in milliseconds. It restarts whenever a part of the response arrives. */
  timeout?: number;
  /** Signal that cancels the request. */
  signal?: AbortSignal;
}

/** A response with a success status. */
export interface HttpAnswer {
  status: number;
  data: string;
  /**
   * Date header of the response: the server's time in whole seconds. Missing if the browser hides the header.
   */
  date?: string | null;
}

/**
 * Error of a failed request, with the status and text of the response. The status is 0 if no complete
 * response has arrived.
 */
export class HttpFailure extends Error {
  constructor(
    readonly status: number,
    readonly error: string,
  ) {
    super(`HTTP status ${status}: ${error.slice(0, 200)}`);
  }
}

/**
 * Slowest expected upload speed, in bytes per millisecond. The timeout is extended by the time that the
 * upload takes at this speed.
 */
const slowestUpload = 50;

/**
 * Sends HTTP requests to any server. Doesn't use Angular's HTTP client, because that adds the org's token to
 * every request. On tablets, the native part of the application sends the requests, so cross-origin rules
 * don't apply.
 */
@Injectable({ providedIn: 'root' })
export class NativeHttp {
  private readonly network = inject(NetworkEvents);
  private readonly zone = inject(NgZone);

  /** Sends a request and returns the response. The response can be slow, as long as data keeps arriving. */
  async request({ timeout = 60_000, signal, ...request }: HttpRequest): Promise<HttpAnswer> {
    const connection = new AbortController();
    let timer: ReturnType<typeof setTimeout> | undefined;
    try {
      const text = textToSend(request.body);
      let deadline = performance.now() + timeout + (text?.length ?? 0) / slowestUpload;
      const restartTimeout = () => (deadline = performance.now() + timeout);
      return await new Promise((resolve, reject) => {
        signal?.throwIfAborted();
        signal?.addEventListener('abort', () => reject(new Error('Cancelled')), {
          signal: connection.signal,
        });
        const checkTimeout = () => {
          // A late timer means that the tablet was asleep. The response may have arrived meanwhile, but the
          // application needs a moment to read it.
          if (performance.now() - deadline > 1000) deadline = performance.now() + 5000;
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
      // Cancel the request if it is still running. Tablets can't cancel requests. They ignore a response that
      // arrives later.
      connection.abort();
    }
  }

  /**
   * Deletes the cookies of all servers. Tablets store and send cookies, although requests are sent with
   * `credentials: 'omit'`. If the cookies stayed after a sign-out, a server would mistake the next user for
   * the previous one.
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
    const response = await fetch(encodeAddress(url), {
      method,
      headers: {
        ...headers,
        ...(body !== undefined && {
          'Content-Type': isForm ? 'application/x-www-form-urlencoded' : 'application/json',
        }),
      },
      body: text,
      credentials: 'omit',
      // With a cache, Chromium would send equal GET requests one after the other.
      cache: 'no-store',
      signal,
    });
    this.network.noteResponse();
    // Read the response outside Angular's zone. Otherwise, each part of it would trigger change detection.
    const data = await this.zone.runOutsideAngular(() => textOf(response, onData));
    if (!response.ok) throw new HttpFailure(response.status, data);
    return { status: response.status, data, date: response.headers.get('Date') };
  }
}

const textToSend = (body: unknown): string | undefined =>
  body instanceof URLSearchParams ? body.toString() : JSON.stringify(body);

/**
 * Reads a response part by part, and calls `onData` after each part. `response.text()` would not tell when
 * data arrives.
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
