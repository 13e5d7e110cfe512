import { randomBytes } from 'node:crypto';
import { rowsBy } from './apex/rows';
import { authorizationOf, type Answer, type Request } from './exchange';
import type { Org } from './org';
import type { Row } from './records';
import { budgetsByBrand, plans, plansByBrand } from './trade-plans';

/** User name and password with which the application signs in to the trade-marketing service. */
export const tradeAccount = { user: 'velmo', password: 'planes123' };

const requests = 'Tapforge_solicitud';
const parametersOfPlans =
  'gc_code agrupador jefatura ph1 accion_id esPadre anio pendienteGC CategoriaID estado'.split(' ');
const tokenLifetime = 30 * 60_000;
/**
 * Code (PH1) of a point of sale with unpaid invoices. The trade-marketing service rejects new requests for
 * it.
 */
const blockedPh1 = 'PH-1008';

/**
 * Simulated trade-marketing service. Like the real one, it is independent of the org: it has its own sign-in,
 * and its access tokens expire. Its managers and points of sale are those of the simulated org.
 */
export class TradeService {
  /** Time at which each access token expires, in milliseconds. */
  private readonly tokens = new Map<string, number>();

  constructor(private readonly org: Org) {}

  revokeTokens(): void {
    this.tokens.clear();
  }

  answer(request: Request): Answer {
    const call = `${request.method} ${request.path.replace('/tfwebapi/api/', '')}`;
    if (call === 'POST Login') return this.login(request);
    const token = authorizationOf(request).replace(/^Bearer /, '');
    if (!((this.tokens.get(token) ?? 0) > Date.now())) return refuse(401, 'Token no válido');

    const query = new URLSearchParams(request.queryText);
    switch (call) {
      case 'GET AccionesSolicitudes':
        return this.plans(query);
      case 'GET Solicitudes/PeticionSolicitudNueva':
        return this.createRequest(query);
      case 'GET Solicitudes/PeticionSolicitudConsulta':
        return this.checkRequest(query);
      default:
        return refuse(404, 'No existe');
    }
  }

  private login({ bodyText }: Request): Answer {
    const { Usuario, Password } = JSON.parse(bodyText) as Record<string, string>;
    if (Usuario !== tradeAccount.user || Password !== tradeAccount.password)
      return refuse(401, 'Usuario o contraseña incorrectos');
    const token = randomBytes(24).toString('base64url');
    this.tokens.set(token, Date.now() + tokenLifetime);
    return { status: 200, body: { token } };
  }

  private plans(query: URLSearchParams): Answer {
    const unknownParameter = [...query.keys()].find((name) => !parametersOfPlans.includes(name));
    if (unknownParameter) return refuse(400, `Parámetro desconocido: ${unknownParameter}`);
    const ph1 = query.get('ph1') ?? '';
    const customer = this.customer(ph1);
    if (ph1 && !customer) return refuse(404, 'El PH1 no existe');

    const commonFields = {
      cif: customer?.['KX_fld_nif__c'] ?? '',
      razonSocial: customer ? `${customer['Name']} SL` : '',
      bloqueadoPh1:
        ph1 === blockedPh1
          ? {
              valor: true,
              warning: 'Tiene facturas pendientes',
              accion: 'Hable con el departamento de créditos.',
            }
          : { valor: false, warning: '', accion: '' },
      incidenciaGc: this.incident(query.get('gc_code'), query.get('jefatura')),
    };
    if (query.get('esPadre') === 'true')
      return { status: 200, body: { ...commonFields, solicitudes: this.summary(query) } };
    const id = (name: string) => Number(query.get(name)) || undefined;
    switch (query.get('agrupador')) {
      case 'acciones':
        return {
          status: 200,
          body: { ...commonFields, planes: plansByBrand(ph1, id('accion_id')) },
        };
      case 'marca':
        return {
          status: 200,
          body: {
            incidenciaGc: commonFields.incidenciaGc,
            planes: budgetsByBrand(id('CategoriaID')),
          },
        };
      default:
        return refuse(400, 'Falta el agrupador');
    }
  }

  private summary(query: URLSearchParams): object[] {
    const filters: [field: string, value: string | null][] = [
      ['gestor', query.get('gc_code')],
      ['jefatura', query.get('jefatura')],
      ['ph1', query.get('ph1')],
      ['anio', query.get('anio')],
      ['estado', query.get('estado') === '1' ? 'Abierta' : null],
    ];
    return this.storedRequests()
      .filter((row) => filters.every(([field, value]) => !value || String(row[field]) === value))
      .map((row) => ({
        idSolicitud: row['idSolicitud'],
        año: row['anio'],
        categoria: row['categoria'],
        idPh1: row['ph1'],
        nombrePdv: row['nombrePdv'],
        accion: row['accion'],
        accionTipo: row['accionTipo'],
        estado: row['estado'],
        subEstado: row['subEstado'],
        inversion: row['inversion'] ?? null,
      }));
  }

  /**
   * Creates a draft of a trade-marketing request. The user completes the draft on a web page of the service.
   */
  private createRequest(query: URLSearchParams): Answer {
    const [gestor, jefatura, ph1] = ['gcIdent', 'gcJefatura', 'codPh1'].map((name) =>
      query.get(name),
    );
    const tipoAccionId = Number(query.get('sfIdAccion'));
    const plan = plans.find(({ types }) => types.some(({ id }) => id === tipoAccionId));
    const type = plan?.types.find(({ id }) => id === tipoAccionId);
    const customer = this.customer(ph1);
    if (this.incident(gestor, jefatura).valor) return createResponse(0, 'El gestor no existe.');
    if (!customer) return createResponse(0, 'El PH1 no existe.');
    if (ph1 === blockedPh1) return createResponse(0, 'El PH1 está bloqueado.');
    if (!plan || !type) return createResponse(0, 'El tipo de acción no existe.');
    if (type.blockedReason) return createResponse(0, type.blockedReason);

    const draft = { gestor, ph1, tipoAccionId, subEstado: 'Borrador' };
    this.storeRequest(draft, {
      jefatura,
      nombrePdv: customer['Name'],
      categoria: plan.name,
      accion: null,
      accionTipo: type.name,
      estado: 'Abierta',
    });
    return createResponse(1);
  }

  /** Stores the draft of a trade-marketing request, unless an identical draft exists already. */
  private storeRequest(draft: Row, details: Row): void {
    const existingRequests = this.storedRequests();
    const isDuplicate = existingRequests.some((row) =>
      Object.entries(draft).every(([field, value]) => row[field] === value),
    );
    if (isDuplicate) return;
    const table = this.org.records.typeOrThrow(requests);
    this.org.records.put(table, {
      Id: this.org.records.newId(table),
      idSolicitud:
        Math.max(500, ...existingRequests.map(({ idSolicitud }) => Number(idSolicitud))) + 1,
      anio: new Date().getFullYear(),
      ...draft,
      ...details,
    });
  }

  private checkRequest(query: URLSearchParams): Answer {
    const requestId = Number(query.get('idSolicitud'));
    const exists = this.storedRequests().some(({ idSolicitud }) => idSolicitud === requestId);
    return exists ? createResponse(1) : createResponse(0, 'La solicitud no existe.');
  }

  private storedRequests(): Row[] {
    return this.org.records.rows(this.org.records.typeOrThrow(requests));
  }

  private customer(ph1: string | null): Row | undefined {
    return rowsBy(this.org, 'KX_obj_origen__c', 'KX_fld_id__c', ph1).find(
      (origin) => origin['KX_fld_tipo__c'] === 'ZPH1',
    );
  }

  /**
   * Returns whether a sales manager is missing in the given division of the company, with a message for the
   * user. Such managers can't make trade-marketing requests.
   */
  private incident(alias: string | null, division: string | null) {
    const isInStructure = rowsBy(this.org, 'User', 'Alias', alias).some(
      (user) => user['Division'] === division,
    );
    const valor = !!alias && !isInStructure;
    return { valor, descripcion: valor ? 'El gestor no está en la estructura comercial' : '' };
  }
}

const refuse = (status: number, message: string): Answer => ({ status, body: { message } });
const createResponse = (respuestaID: number, respuestaTexto = ''): Answer => ({
  status: 200,
  body: { respuestaID, respuestaTexto },
});
