import { demoClient } from '../src/environments/demo-client';
import type { Row } from './records';
import type { OrgServer } from './server';
import type { Steering } from './steering';

export interface LoggedRequest {
  method: string;
  url: string;
  headers: Record<string, string>;
  body: unknown;
  status: number | null;
  /** Time at which the org has received the request, in milliseconds on the server's own clock. */
  start: number;
  /** Time at which the org has responded. Null if it has not done so yet. */
  end: number | null;
}

/**
 * Client for the simulated org. Tests and demonstrations use it to change the org's data and behaviour, and
 * to send requests.
 */
export class OrgClient {
  private token = '';

  constructor(private readonly server: OrgServer) {}

  async steer(settings: Steering): Promise<void> {
    const response = await fetch(`${this.server.origin}/_org`, {
      method: 'PATCH',
      body: JSON.stringify(settings),
    });
    if (response.status !== 204) throw new Error(await response.text());
  }

  /** Lets the org send the responses that rules with `hold` have held back. */
  release(): Promise<void> {
    return this.steer({ release: true });
  }

  async requests(): Promise<LoggedRequest[]> {
    return (await fetch(`${this.server.origin}/_org/requests`)).json();
  }

  async clearRequests(): Promise<void> {
    await fetch(`${this.server.origin}/_org/requests`, { method: 'DELETE' });
  }

  /** Returns all records of an object, with all fields or only the named ones. */
  async records(object: string, ...fields: string[]): Promise<Row[]> {
    const query = fields.length ? `?${fields.join()}` : '';
    return (await fetch(`${this.server.origin}/_org/records/${object}${query}`)).json();
  }

  /** Signs a user in. Later requests of this client are sent with the user's access token. */
  async signIn(username: string, password: string): Promise<{ status: number; body: Row }> {
    const answer = await this.send('POST', '/services/oauth2/token', {
      form: {
        grant_type: 'password',
        client_id: demoClient.id,
        client_secret: demoClient.secret,
        username,
        password,
      },
    });
    const body = answer.body as Row;
    this.token = String(body['access_token'] ?? '');
    return { status: answer.status, body };
  }

  async send(
    method: string,
    path: string,
    { body, form }: { body?: unknown; form?: Record<string, string> } = {},
  ): Promise<{ status: number; body: unknown }> {
    const response = await fetch(this.server.origin + path, {
      method,
      headers: this.token ? { Authorization: `Bearer ${this.token}` } : {},
      body: form
        ? new URLSearchParams(form)
        : body === undefined
          ? undefined
          : JSON.stringify(body),
    });
    const text = await response.text();
    return { status: response.status, body: text && JSON.parse(text) };
  }

  query(soql: string): Promise<{ status: number; body: unknown }> {
    const text = encodeURIComponent(soql).replaceAll('%20', '+');
    return this.send('GET', `/services/data/v53.0/query/?q=${text}`);
  }
}
