import { Injectable } from '@angular/core';

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  url: string;
  headers?: Record<string, string>;
  /** Sent as JSON, or as a form when it is one. */
  body?: unknown;
}

/** An answer with a success status. */
export interface HttpAnswer {
  status: number;
  data: string;
}

/** What a request fails with: an error status with the answer's text, or 0 when no answer came. */
export class HttpFailure extends Error {
  constructor(
    readonly status: number,
    readonly error: string,
  ) {
    super(`HTTP status ${status}: ${error.slice(0, 200)}`);
  }
}

/**
 * Requests that leave the application past the framework's own client, so that no interceptor adds
 * the org's token to them. On the tablet the web view's `fetch` is carried out by the native side,
 * which is not held by the browser's rules on foreign origins.
 */
@Injectable({ providedIn: 'root' })
export class NativeHttp {
  async request({ method, url, headers, body }: HttpRequest): Promise<HttpAnswer> {
    const form = body instanceof URLSearchParams;
    const response = await fetch(url, {
      method,
      headers: {
        ...headers,
        ...(body !== undefined && {
          'Content-Type': form ? 'application/x-www-form-urlencoded' : 'application/json',
        }),
      },
      body: form ? body.toString() : body === undefined ? undefined : JSON.stringify(body),
      credentials: 'omit',
    }).catch((error: Error) => {
      throw new HttpFailure(0, error.message);
    });
    const text = await response.text();
    if (!response.ok) throw new HttpFailure(response.status, text);
    return { status: response.status, data: text };
  }
}
