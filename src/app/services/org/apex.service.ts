import { inject, Injectable } from '@angular/core';
import type { Row } from '../../models/record';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { ApexRefusal, failedRequest, isRefusal, withReason } from '../utils/messages';
import { HttpService } from './http.service';

/** The org has said no. After any other failure it may have done what it was asked. */
export const isRefused = (error: unknown) => error instanceof ApexRefusal || isRefusal(error);

interface Form {
  /** Some services put their answer into a JSON text, or into one inside another: how many texts. */
  texts?: number;
}

interface Telling {
  /** Completes "Error en la peticion para …"; or, where the screen has words of its own, all of them. */
  task: string | { failure: string };
  /** Heads the message of a refusal; "Aviso" or "Error en servicio", if not given. */
  title?: (code: string) => string;
}

interface Call extends Form, Telling {
  /** Shown over the screen until the answer has come. */
  loading?: string;
  /** That of the page that asks. Nobody waits for the answer to a page that he has left, or is told of it. */
  left?: AbortSignal;
}

export interface Delivery extends Form {
  /** Asks the org, where its answer was lost, whether it has done it all the same. */
  isDone?: () => Promise<boolean>;
}

/** As some screens head the message of a refusal. */
export const errorWithCode = (code: string) => (code ? `Error: ${code}` : 'Error');
const noticeOrError = (code: string) => (code === '404' ? 'Error en servicio' : 'Aviso');

/** What went wrong, in the org's words if it has any. */
export function messageOn(
  error: unknown,
  { task, title = noticeOrError }: Telling,
): [heading: string, message: string] {
  if (error instanceof ApexRefusal) return [title(error.code), error.message];
  const told =
    typeof task === 'string' ? failedRequest(task, error) : withReason(task.failure, error);
  return ['Error', told];
}

/**
 * Calls the org's services that answer with a code of their own, wherever they put it. `get` and `post`
 * tell the user of whatever is not a success, and then give nothing. Screens with words of their own
 * take `request`.
 */
@Injectable({ providedIn: 'root' })
export class ApexService {
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  get<T>(route: string, call: Call): Promise<T | undefined> {
    return this.attempt(call, () => this.request<T>(route, call));
  }

  post<T = object>(route: string, body: object, call: Call & Delivery): Promise<T | undefined> {
    return this.attempt(call, () => this.deliver<T>(route, body, call));
  }

  /** From a service that answers with a mere list, and has no word for a refusal. */
  getList<T>(route: string, call: Call): Promise<T[] | undefined> {
    return this.attempt(call, () => this.requestList<T>(route, call));
  }

  /** The same for screens with words of their own. */
  async requestList<T>(route: string, form: Form = {}): Promise<T[]> {
    const answer = parse(await this.http.getApexRest<unknown>(route), form);
    if (!Array.isArray(answer)) throw new Error('The answer is no list');
    return answer as T[];
  }

  /** The same as `post` for screens with words of their own. */
  async deliver<T = object>(
    route: string,
    body: object,
    { isDone, ...form }: Delivery,
  ): Promise<T> {
    try {
      return await this.request<T>(route, { ...form, body });
    } catch (error) {
      if (isRefused(error) || !(await isDone?.().catch(() => false))) throw error;
      return {} as T;
    }
  }

  /** With a body it is posted. Fails with an `ApexRefusal`, or as the request does. */
  async request<T = object>(
    route: string,
    { body, ...form }: Form & { body?: object } = {},
  ): Promise<T> {
    return this.read<T>(
      await (body
        ? this.http.postApexRest<unknown>(route, body)
        : this.http.getApexRest<unknown>(route)),
      form,
    );
  }

  /** What an answer says. Fails with an `ApexRefusal`, or where it cannot be read. */
  read<T = object>(text: unknown, form: Form = {}): T {
    const answer = parse(text, form);
    const { code, message } = statusOf(answer as Answer | null);
    if (code !== '200' && code !== 'OK') throw new ApexRefusal(code, message, answer as object);
    return answer as T;
  }

  /**
   * Runs a query with more rights than the user's own, and gives all its rows. Where there are none, the org
   * has a message for the user.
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

  tell(error: unknown, telling: Telling): void {
    void this.notifications.showAlertAceptar(...messageOn(error, telling));
  }

  /** As a notice, in the org's words or, where it gave no answer, in the screen's own. */
  notice(error: unknown, otherwise: string): void {
    console.error(error);
    const message = error instanceof ApexRefusal ? error.message : otherwise;
    void this.notifications.showAlertAceptar('Aviso', message);
  }

  private async attempt<T>(call: Call, send: () => Promise<T>): Promise<T | undefined> {
    try {
      return await (call.loading ? this.loading.during(call.loading, send, call.left) : send());
    } catch (error) {
      if (call.left?.aborted) return undefined;
      console.error(error);
      this.tell(error, call);
      return undefined;
    }
  }
}

function parse(answer: unknown, { texts = 0 }: Form): unknown {
  for (let text = 0; text < texts; text++) answer = JSON.parse(answer as string);
  return answer;
}

/** The code, and what it means, under the names that the services have for them. */
interface Status {
  codigoRespuesta?: string | number;
  responseCode?: string | number;
  mensajeRespuesta?: string;
  responseMessage?: string;
  descripError?: string;
  mensaje?: string;
}

/** They stand at the top of the answer, or beside what was asked for. */
type Answer = Status & Partial<Record<'respuesta' | 'resp' | 'wpCod' | 'response', Status | null>>;

function statusOf(answer: Answer | null): { code: string; message: string } {
  const { respuesta, resp, wpCod, response } = answer ?? {};
  const known = [answer, respuesta, resp, wpCod, response].filter((status) => !!status);
  // Some refusals have no code, only the reason.
  const status = known.find(codeOf) ?? known.find(messageOf);
  if (!status) throw new Error('The answer has no code');
  return { code: codeOf(status), message: messageOf(status) };
}

const codeOf = ({ codigoRespuesta, responseCode }: Status) =>
  String(codigoRespuesta ?? responseCode ?? '');
const messageOf = ({ mensajeRespuesta, responseMessage, descripError, mensaje }: Status) =>
  mensajeRespuesta || responseMessage || descripError || mensaje || '';
