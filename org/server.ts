import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { sendAppFile } from './app-files';
import type { Data } from './data';
import type { Answer, Request } from './exchange';
import { Simulation } from './simulation';

export interface ServerOptions {
  /** Port of the server. By default, any port that is not in use. */
  port?: number;
  /** Folder of the built application. If it is missing, the server only simulates the org. */
  app?: string;
  /** Address under which browsers reach the server, if it differs from `http://localhost` and the port. */
  origin?: string;
  data?: Data;
}

/** Server that simulates the org and also serves the built application, both at the same address. */
export class OrgServer {
  static async start(options: ServerOptions = {}): Promise<OrgServer> {
    const server = createServer();
    await new Promise<void>((resolve, reject) => {
      server.once('error', reject);
      server.listen(options.port ?? 0, resolve);
    });
    return new OrgServer(server, options);
  }

  readonly port: number;
  readonly origin: string;
  private readonly simulation: Simulation;

  private constructor(
    private readonly server: Server,
    private readonly options: ServerOptions,
  ) {
    this.port = (server.address() as AddressInfo).port;
    this.origin = options.origin ?? `http://localhost:${this.port}`;
    this.simulation = new Simulation(options.data ?? 'demo', this.origin);
    server.on('request', (request, response) => {
      this.respond(request, response).catch((error: Error) => {
        console.error(error);
        send(response, {
          status: 500,
          body: [{ message: error.message, errorCode: 'UNKNOWN_EXCEPTION' }],
        });
      });
    });
  }

  async stop(): Promise<void> {
    this.server.closeAllConnections();
    await new Promise((resolve) => this.server.close(resolve));
  }

  private async respond(incoming: IncomingMessage, response: ServerResponse): Promise<void> {
    // Set the Date header, because the application reads the org's time from it. Node's own header would have
    // the real time even if a test has changed the clock.
    response.setHeader('Date', new Date().toUTCString());
    const request = await read(incoming);
    const { path, method } = request;
    if (/^\/_org(\/|$)/.test(path)) {
      const answer = isLocal(incoming) ? this.simulation.control(request) : { status: 403 };
      send(response, answer);
    } else if (Simulation.handlesPath(path)) {
      // Allow requests from other origins, such as the application on a tablet or a development server.
      response.setHeader('Access-Control-Allow-Origin', '*');
      response.setHeader(
        'Access-Control-Allow-Headers',
        'Authorization, Content-Type, Sforce-Duplicate-Rule-Header',
      );
      response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PATCH, DELETE');
      const answer = method === 'OPTIONS' ? { status: 204 } : await this.simulation.answer(request);
      // A tablet in the same network can't reach "localhost", so use the address under which it has reached this
      // server.
      const origin = `http://${incoming.headers.host}`;
      const toJson = (body: unknown) => JSON.stringify(body).replaceAll(this.origin, origin);
      if (answer) send(response, answer, toJson);
      else incoming.socket.destroy();
    } else if (this.options.app) {
      await sendAppFile(response, this.options.app, path);
    } else {
      send(response, { status: 404 });
    }
  }
}

const isLocal = ({ socket }: IncomingMessage) =>
  /^(::1|(::ffff:)?127\..*)$/.test(socket.remoteAddress ?? '');

async function read(incoming: IncomingMessage): Promise<Request> {
  const parts: Buffer[] = [];
  for await (const part of incoming) parts.push(part as Buffer);
  const [path, ...query] = incoming.url!.split('?');
  return {
    method: incoming.method!,
    path,
    queryText: query.join('?'),
    headers: incoming.headers,
    bodyText: Buffer.concat(parts).toString(),
  };
}

function send(
  response: ServerResponse,
  { status, body, type, location }: Answer,
  toJson: (body: unknown) => string = JSON.stringify,
): void {
  if (location) response.setHeader('Location', location);
  if (body === undefined) {
    response.writeHead(status).end();
    return;
  }
  response.writeHead(status, { 'Content-Type': type ?? 'application/json; charset=utf-8' });
  // Send a buffer, because Node would encode a string twice: once to measure its length, and once to send it.
  response.end(type ? body : Buffer.from(toJson(body)));
}
