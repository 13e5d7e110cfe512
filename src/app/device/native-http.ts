import { inject, Injectable, NgZone } from '@angular/core';
import { Capacitor, CapacitorCookies } from '@capacitor/core';

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  url: string;
  headers?: Record<string, string>;
  /** Sent as JSON, or as a form when it is one. */
  body?: unknown;
  /** Milliseconds without a sign of life after which the request has failed. */
  patience?: number;
}

/** An answer with a success status. */
export interface HttpAnswer {
  status: number;
  data: string;
  /** When the server answered, by its own clock and in whole seconds, where it lets the application know. */
  date?: string | null;
}

/** What a request fails with: an error status with the answer's text, or 0 when no whole answer came. */
export class HttpFailure extends Error {
  constructor(
    readonly status: number,
    readonly error: string,
  ) {
    super(`HTTP status ${status}: ${error.slice(0, 200)}`);
  }
}

/** Bytes that the slowest connection takes in a millisecond. Nothing comes back before all have gone. */
const slowestUpload = 50;

/**
 * Requests that leave the application past the framework's own client, so that no interceptor adds
 * the org's token to them. On the tablet the web view's `fetch` is carried out by the native side,
 * which is not held by the browser's rules on foreign origins.
 */
@Injectable({ providedIn: 'root' })
export class NativeHttp {
  private readonly zone = inject(NgZone);

  /** A slow answer may take its time, as long as something comes. */
  async request({ patience = 60_000, ...request }: HttpRequest): Promise<HttpAnswer> {
    const connection = new AbortController();
    let timer: ReturnType<typeof setTimeout> | undefined;
    try {
      const text = textToSend(request.body);
      let end = performance.now() + patience + (text?.length ?? 0) / slowestUpload;
      const heard = () => (end = performance.now() + patience);
      return await new Promise((resolve, reject) => {
        const watch = () => {
          const left = end - performance.now();
          if (left > 0) timer = setTimeout(watch, left);
          else reject(new Error('No answer'));
        };
        watch();
        this.send(request, text, connection.signal, heard).then(resolve, reject);
      });
    } catch (error) {
      throw error instanceof HttpFailure ? error : new HttpFailure(0, (error as Error).message);
    } finally {
      clearTimeout(timer);
      // The tablet's own `fetch` does not hear it: there the answer comes to nobody.
      connection.abort();
    }
  }

  /**
   * Deletes the cookies of all servers. The tablet's own `fetch` keeps and sends them despite `credentials: 'omit'`, so
   * that a server would take the next user for the former one.
   */
  async clearCookies(): Promise<void> {
    if (Capacitor.isNativePlatform()) await CapacitorCookies.clearAllCookies();
  }

  private async send(
    { method, url, headers, body }: HttpRequest,
    text: string | undefined,
    signal: AbortSignal,
    heard: () => void,
  ): Promise<HttpAnswer> {
    const form = body instanceof URLSearchParams;
    const response = await fetch(url, {
      method,
      headers: {
        ...headers,
        ...(body !== undefined && {
          'Content-Type': form ? 'application/x-www-form-urlencoded' : 'application/json',
        }),
      },
      body: text,
      credentials: 'omit',
      signal,
    });
    // The framework would look for changes on the screen after each part of the answer.
    const data = await this.zone.runOutsideAngular(() => textOf(response, heard));
    if (!response.ok) throw new HttpFailure(response.status, data);
    return { status: response.status, data, date: response.headers.get('Date') };
  }
}

const textToSend = (body: unknown): string | undefined =>
  body instanceof URLSearchParams ? body.toString() : JSON.stringify(body);

/** Part by part: to listen in on a stream takes longer. */
async function textOf({ body }: Response, heard: () => void): Promise<string> {
  const decoder = new TextDecoder();
  const parts = body?.getReader();
  let text = '';
  for (let part = await parts?.read(); part?.value; part = await parts?.read()) {
    heard();
    text += decoder.decode(part.value, { stream: true });
  }
  return text + decoder.decode();
}
