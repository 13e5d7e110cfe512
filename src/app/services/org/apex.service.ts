import { inject, Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { ApexRefusal, failedRequestMessage, isRefusal, withReason } from '../utils/messages';
import { HttpService, isChange } from './http.service';

/**
 * Whether the org has rejected the request. After any other failure, the org may have carried out the
 * request.
 */
export const isRefused = (error: unknown) => error instanceof ApexRefusal || isRefusal(error);

interface ResponseFormat {
  /**
   * Number of times that the response has to be parsed again, because some services return JSON inside a JSON
   * string.
   */
  extraParses?: number;
  /**
   * Fields that must have a value in the response. A response without one of them counts as a failure. For
   * lists that can be empty, use `requiredLists`.
   */
  requiredFields?: string[];
  /**
   * Lists that the response must contain. If one of them is missing, the response counts as a failure. Null
   * becomes an empty list, because the org sends null for lists that were never filled.
   */
  requiredLists?: string[];
}

interface MessageOptions {
  /**
   * End of the error message "Error en la peticion para …", such as "grabar el gasto". To replace the whole
   * message, pass an object with the new message as `failure`.
   */
  task: string | { failure: string };
  /**
   * Returns the heading of the error message after a rejection, for the status code of the response. The
   * default is "Error en servicio" for code 404, otherwise "Aviso".
   */
  title?: (code: string) => string;
}

interface Call extends ResponseFormat, MessageOptions {
  /** Text of the loading indicator, which is visible until the response arrives. */
  loading?: string;
  /**
   * Abort signal which tells that the user has left the page. The loading indicator then closes, and the user
   * is not told about a failure.
   */
  abortSignal?: AbortSignal;
}

export interface Delivery extends ResponseFormat {
  /** After a lost response, asks the org whether it has carried out the request. */
  isDone?: () => Promise<boolean>;
}

/**
 * Returns a heading for error messages that contains the status code, such as "Error: 404". Some screens use
 * it instead of the default heading.
 */
export const errorWithCode = (code: string) => (code ? `Error: ${code}` : 'Error');
const defaultTitle = (code: string) => (code === '404' ? 'Error en servicio' : 'Aviso');

/** Returns the heading and the text of an error message, with the org's reason if there is one. */
export function errorMessage(
  error: unknown,
  { task, title = defaultTitle }: MessageOptions,
): [heading: string, message: string] {
  if (error instanceof ApexRefusal) return [title(error.code), error.message];
  const message =
    typeof task === 'string' ? failedRequestMessage(task, error) : withReason(task.failure, error);
  return ['Error', message];
}

/**
 * Calls the org's Apex REST services, whose responses contain a status code. `get`, `getList` and `post` tell
 * the user about a failure and return undefined. Screens that show their own messages use `request`,
 * `requestList` and `deliver`, which throw.
 */
@Injectable({ providedIn: 'root' })
export class ApexService {
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  get<T>(route: string, call: Call): Promise<T | undefined> {
    return this.attempt('GET', route, call, () => this.request<T>(route, call));
  }

  post<T = object>(route: string, body: object, call: Call & Delivery): Promise<T | undefined> {
    return this.attempt('POST', route, call, () => this.deliver<T>(route, body, call));
  }

  /** Calls a service that returns a plain list without a status code. */
  getList<T>(route: string, call: Call): Promise<T[] | undefined> {
    return this.attempt('GET', route, call, () => this.requestList<T>(route, call));
  }

  /** Does the same as `getList`, but throws if the call fails. */
  async requestList<T>(route: string, format: ResponseFormat = {}): Promise<T[]> {
    const answer = parse(await this.http.getApexRest<unknown>(route), format);
    if (!Array.isArray(answer)) throw new Error('The answer is no list');
    return answer as T[];
  }

  /** Does the same as `post`, but throws if the call fails. */
  async deliver<T = object>(
    route: string,
    body: object,
    { isDone, ...format }: Delivery,
  ): Promise<T> {
    try {
      return await this.request<T>(route, { ...format, body });
    } catch (error) {
      if (isRefused(error) || !(await isDone?.().catch(() => false))) throw error;
      return {} as T;
    }
  }

  /**
   * Sends a POST request if there is a body, otherwise a GET request. Throws an `ApexRefusal` if the service
   * rejects the request, or else the error of the HTTP request.
   */
  async request<T = object>(
    route: string,
    { body, ...format }: ResponseFormat & { body?: object } = {},
  ): Promise<T> {
    return this.read<T>(
      await (body
        ? this.http.postApexRest<unknown>(route, body)
        : this.http.getApexRest<unknown>(route)),
      format,
    );
  }

  /**
   * Parses a response. Throws an `ApexRefusal` if its status code means a rejection, or another error if the
   * response is unreadable or incomplete.
   */
  read<T = object>(text: unknown, format: ResponseFormat = {}): T {
    const answer = parse(text, format) as Row;
    const { code, message } = statusOf(answer);
    if (code !== '200' && code !== 'OK') throw new ApexRefusal(code, message, answer);
    const { requiredFields = [], requiredLists = [] } = format;
    for (const list of requiredLists) if (answer[list] === null) answer[list] = [];
    const missingField = [...requiredFields, ...requiredLists].find((field) => !answer[field]);
    if (missingField) throw new Error(`The answer has no ${missingField}`);
    return answer as T;
  }

  /**
   * Runs a query through the Apex service `verTodo`, which can also read records that the user can't access.
   * Returns all records. If there are none, calls `whenEmpty` with the org's message for the user.
   */
  async verTodo<T = Row>(soql: string, whenEmpty?: (message: string) => void): Promise<T[]> {
    try {
      const { listaRegistros } = await this.request<{ listaRegistros: T[] }>('verTodo', {
        body: [soql],
      });
      return listaRegistros;
    } catch (error) {
      if (!(error instanceof ApexRefusal) || error.code !== '204') throw error;
      whenEmpty?.(error.message);
      return [];
    }
  }

  showError(error: unknown, options: MessageOptions): void {
    void this.notifications.showAlertAceptar(...errorMessage(error, options));
  }

  /** Shows the service's reason for a rejection, or `fallback` after any other failure. */
  showReason(error: unknown, fallback: string): void {
    console.error(error);
    const message = error instanceof ApexRefusal ? error.message : fallback;
    void this.notifications.showAlertAceptar('Aviso', message);
  }

  private async attempt<T>(
    method: 'GET' | 'POST',
    route: string,
    call: Call,
    send: () => Promise<T>,
  ): Promise<T | undefined> {
    const { loading = '', abortSignal } = call;
    try {
      if (!isChange(method, `/apexrest/${route}`))
        return await this.loading.whileReading(loading, send, abortSignal);
      return await (loading ? this.loading.during(loading, send) : send());
    } catch (error) {
      console.error(error);
      this.showError(error, call);
      return undefined;
    }
  }
}

function parse(answer: unknown, { extraParses = 0 }: ResponseFormat): unknown {
  for (let count = 0; count < extraParses; count++) answer = JSON.parse(answer as string);
  return answer;
}

/** Status code and message of a response. Each service has its own field names for them. */
interface Status {
  codigoRespuesta?: string | number;
  responseCode?: string | number;
  mensajeRespuesta?: string;
  responseMessage?: string;
  descripError?: string;
  mensaje?: string;
}

/** Response with its status code at the top level or in a nested object, such as `respuesta`. */
type Answer = Status & Partial<Record<'respuesta' | 'resp' | 'wpCod' | 'response', Status | null>>;

function statusOf(answer: Answer | null): { code: string; message: string } {
  const { respuesta, resp, wpCod, response } = answer ?? {};
  const statuses = [answer, respuesta, resp, wpCod, response].filter((status) => !!status);
  // Some rejections contain a message but no status code.
  const status = statuses.find(codeOf) ?? statuses.find(messageOf);
  if (!status) throw new Error('The answer has no code');
  return { code: codeOf(status), message: messageOf(status) };
}

const codeOf = ({ codigoRespuesta, responseCode }: Status) =>
  String(codigoRespuesta ?? responseCode ?? '');
const messageOf = ({ mensajeRespuesta, responseMessage, descripError, mensaje }: Status) =>
  mensajeRespuesta || responseMessage || descripError || mensaje || '';
