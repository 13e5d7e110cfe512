import { apexRoutes } from './apex';
import { Cursors } from './cursors';
import { fill, type Data } from './data';
import { describe } from './describe';
import { notFound, OrgError } from './errors';
import { authorizationOf, decode, type Answer, type Request } from './exchange';
import { inOtherForm, withoutUnknownField } from './other-forms';
import { Records, type Row } from './records';
import { signInPage } from './sign-in-page';
import { Users } from './users';
import { Writes } from './writes';

/**
 * Treatment of a weekly route's stored lines when a user saves the route. The real org may delete the lines that
 * are missing in the request, keep them, or replace all lines by new ones with new IDs.
 */
export type RouteLines = 'delete' | 'keep' | 'recreate';

/** Simulated org: its records and its REST API. */
export class Org {
  readonly records = new Records();
  readonly users = new Users(this.records);
  readonly pageSizes = new Map<string, number>();
  routeLines: RouteLines = 'delete';
  /** Changes by Apex services, which need no rights. */
  readonly writes = new Writes(this.records);
  private readonly userWrites = new Writes(this.records, true);
  private readonly cursors = new Cursors();

  /** `origin` is the address of the server, for links in the demo data. */
  constructor(
    data: Data,
    private readonly origin: string,
  ) {
    fill(this, data, origin);
  }

  /** Responds to requests below `/services`. */
  answer(request: Request): Answer {
    if (request.path === '/services/oauth2/token')
      return this.users.signIn(new URLSearchParams(request.bodyText));
    if (request.path === '/services/oauth2/authorize')
      return signInPage(this.users, this.origin, request);
    try {
      return this.rest(request, this.users.userIdOfToken(authorizationOf(request)));
    } catch (error) {
      if (error instanceof OrgError) return { status: error.status, body: error.body };
      throw error;
    }
  }

  private rest(request: Request, userId: string): Answer {
    const [, , interfaceName, ...rest] = request.path.split('/').map(decode);
    if (interfaceName === 'apexrest') return this.apex(request, rest, userId);
    const [version, resource, ...path] = rest.filter(Boolean);
    if (interfaceName !== 'data' || version !== 'v53.0') throw notFound();

    const call = `${request.method} ${resource}`;
    if (call === 'GET query') {
      const body = path[0]
        ? this.cursors.page(path[0])
        : this.cursors.query(
            this.records.readable(),
            new URLSearchParams(request.queryText).get('q') ?? '',
            (object) => this.pageSizes.get(object),
          );
      return { status: 200, body };
    }
    const [object, id] = path;
    if (call === 'GET sobjects' && id === 'describe') {
      const type = this.records.readable().type(object);
      if (!type) throw notFound();
      return { status: 200, body: describe(this.records, type) };
    }
    if (['POST sobjects', 'PATCH sobjects'].includes(call) && object === 'Contact')
      refuseDuplicate(this.records, request, id);
    if (call === 'POST sobjects' && object && !id) {
      const newId = this.userWrites.create(object, json(request.bodyText), userId);
      return { status: 201, body: { id: newId, success: true, errors: [] } };
    }
    if (call === 'POST composite' && object === 'sobjects')
      return { status: 200, body: this.userWrites.createAll(json(request.bodyText), userId) };
    if (call === 'PATCH sobjects' && id) {
      this.userWrites.update(object, id, json(request.bodyText), userId);
      return { status: 204 };
    }
    if (call === 'DELETE sobjects' && id) {
      this.userWrites.delete(object, id);
      return { status: 204 };
    }
    throw notFound();
  }

  private apex(request: Request, [name, ...path]: string[], userId: string): Answer {
    const route = Object.hasOwn(apexRoutes, name) ? apexRoutes[name] : undefined;
    if (!route) throw notFound();
    const size = request.bodyText.length;
    if (size > maxApexMegabytes * 2 ** 20)
      throw new OrgError(
        500,
        'APEX_ERROR',
        `System.LimitException: Apex heap size too large: ${size}`,
      );
    const body = route({
      org: this,
      method: request.method,
      path: path.filter(Boolean),
      queryText: request.queryText,
      query: new URLSearchParams(request.queryText),
      body: request.bodyText ? json(request.bodyText, withoutUnknownField) : null,
      userId,
    });
    return { status: 200, body: process.env['OTHER_FORMS'] ? inOtherForm(name, body) : body };
  }
}

/** Maximum size of a request to an Apex service. */
const maxApexMegabytes = 6;

/**
 * Rejects a contact with the same name as another one, unless the client accepts duplicates. The org's rule
 * against duplicates only warns. `id` is missing for a new contact.
 */
function refuseDuplicate(records: Records, { bodyText, headers }: Request, id?: string): void {
  if (headers['sforce-duplicate-rule-header'] === 'allowSave=true') return;
  const type = records.typeOrThrow('Contact');
  const nameOf = ({ FirstName, LastName }: Row) => [FirstName, LastName].join(' ');
  const name = nameOf({ ...records.find(type, id ?? ''), ...(json(bodyText) as Row) });
  if (records.rows(type).some((contact) => contact['Id'] !== id && nameOf(contact) === name))
    throw new OrgError(400, 'DUPLICATES_DETECTED', 'Use one of these records?');
}

function json(text: string, reviver?: Parameters<JSON['parse']>[1]): unknown {
  try {
    return JSON.parse(text, reviver);
  } catch {
    throw new OrgError(400, 'JSON_PARSER_ERROR', 'The body is not JSON');
  }
}
