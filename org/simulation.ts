import type { Data } from './data';
import { documentPage, reportPage } from './documents';
import { decode, readableAddress, type Answer, type Request } from './exchange';
import { linkPage } from './links';
import { Org } from './org';
import { allRecords, Rules, steer, type Rule, type Steering } from './steering';
import { TradeService } from './trade-service';

/** Simulated systems that keep data between requests. */
class Servers {
  readonly org: Org;
  readonly trade: TradeService;

  constructor(data: Data, origin: string) {
    this.org = new Org(data, origin);
    this.trade = new TradeService(this.org);
  }
}

/**
 * Functions that respond to requests, by the beginning of the request's path. To simulate another system, add
 * a file with its function, and a line here.
 */
const sites: Record<string, (servers: Servers, request: Request) => Answer> = {
  '/services/': ({ org }, request) => org.answer(request),
  '/tfwebapi/': ({ trade }, request) => trade.answer(request),
  '/links/': ({ org }, request) => linkPage(org.users, request),
  '/documentos/': ({ org }, request) => documentPage(org, request),
  '/servlet/': ({ org }, request) => reportPage(org, request),
};

interface LogEntry {
  method: string;
  url: string;
  headers: Request['headers'];
  body: unknown;
  status: number | null;
  start: number;
  end: number | null;
}

/**
 * The simulated org and the other simulated systems. Logs all requests, and applies the rules with which
 * tests change responses.
 */
export class Simulation {
  private servers: Servers;
  private rules = new Rules();
  private log: LogEntry[] = [];

  constructor(
    data: Data,
    private readonly origin: string,
  ) {
    this.servers = new Servers(data, origin);
  }

  static handlesPath(path: string): boolean {
    return Object.keys(sites).some((site) => path.startsWith(site));
  }

  /**
   * Responds to a request. Returns undefined if the server should close the connection without a response.
   */
  async answer(request: Request): Promise<Answer | undefined> {
    const { method, headers, path, bodyText } = request;
    const url = readableAddress(request);
    const entry: LogEntry = {
      method,
      url,
      headers,
      body: jsonOrText(bodyText),
      status: null,
      start: performance.now(),
      end: null,
    };
    this.log.push(entry);

    const { rules } = this;
    const rule = rules.take(`${method} ${url} ${bodyText}`);
    if (rule?.hold) await rules.released;
    const delay = rule?.delay ?? delayOnSlowLine(path);
    if (delay) await new Promise((resolve) => setTimeout(resolve, delay));
    entry.end = performance.now();
    if (rule?.drop) return undefined;
    const site = Object.keys(sites).find((site) => path.startsWith(site))!;
    const answer = (rule && responseOfRule(rule)) ?? sites[site](this.servers, request);
    entry.status = answer.status;
    return rule?.lose ? undefined : answer;
  }

  /** Responds to requests below `/_org`, with which tests and demonstrations control the simulation. */
  control({ method, path, queryText, bodyText }: Request): Answer {
    const [, , subject, name] = path.split('/');
    switch (`${method} ${subject ?? ''}`) {
      case 'GET requests':
        return { status: 200, body: this.log };
      case 'DELETE requests':
        this.log = [];
        return { status: 204 };
      case 'GET records': {
        const body = allRecords(this.servers.org, decode(name ?? ''), queryText);
        return body ? { status: 200, body } : { status: 404 };
      }
      case 'PATCH ':
        try {
          this.applySettings(JSON.parse(bodyText) as Steering);
          return { status: 204 };
        } catch (error) {
          return { status: 400, body: { message: (error as Error).message } };
        }
      default:
        return { status: 404 };
    }
  }

  private applySettings(settings: Steering): void {
    if (settings.release || settings.answers || settings.data) this.rules.release();
    if (settings.data) {
      this.servers = new Servers(settings.data, this.origin);
      this.rules = new Rules();
      this.log = [];
    }
    steer(this.servers.org, settings);
    if (settings.revokeTradeTokens) this.servers.trade.revokeTokens();
    if (settings.answers) this.rules = new Rules(settings.answers);
  }
}

/**
 * Returns a random delay in milliseconds if the variable SLOW_LINE is set, otherwise 0. Descriptions of objects
 * are not delayed: browsers send only six requests at a time to this server, so they would block all others.
 */
function delayOnSlowLine(path: string): number {
  const isDelayed = process.env['SLOW_LINE'] && !path.endsWith('/describe');
  return isDelayed ? 300 + 900 * Math.random() : 0;
}

/** Returns the response that a rule defines instead of the real one. A string is sent as plain text. */
function responseOfRule({ status, body }: Rule): Answer | undefined {
  if (status === undefined && body === undefined) return undefined;
  return { status: status ?? 200, body, type: typeof body === 'string' ? 'text/plain' : undefined };
}

function jsonOrText(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
