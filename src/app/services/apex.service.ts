import { inject, Injectable } from '@angular/core';
import type { Row } from '../models/record';
import { HttpService } from './http.service';
import { LoadingService } from './loading.service';
import { NotificationsService } from './notifications.service';
import { failedRequest } from './utils/messages';

interface Status {
  /** "200" for a success. */
  codigoRespuesta: string | number;
  mensajeRespuesta: string;
}

/** The services put their status at the top of the answer, or beside what was asked for. */
type Answer = Partial<Status> & {
  wpCod?: Status;
  response?: { responseCode: string; responseMessage: string };
};

interface Call {
  /** Shown over the screen until the answer has come. */
  loading?: string;
  /** Completes "Error en la peticion para …". */
  task: string;
}

/**
 * Calls the org's services that answer with a code of their own. Whatever is not a success is told
 * to the user, and the caller gets no answer.
 */
@Injectable({ providedIn: 'root' })
export class ApexService {
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  get<T>(route: string, call: Call): Promise<T | undefined> {
    return this.accepted(call, () => this.http.getApexRest<T & Answer>(route));
  }

  post<T = object>(route: string, body: object, call: Call): Promise<T | undefined> {
    return this.accepted(call, () => this.http.postApexRest<T & Answer>(route, body));
  }

  /** Runs a query with more rights than the user's own; nothing is told to the user. */
  async verTodo<T = Row>(soql: string): Promise<T[]> {
    const answer = await this.http.postApexRest<Status & { listaRegistros: T[] }>('verTodo', [
      soql,
    ]);
    return answer.codigoRespuesta === '200' ? answer.listaRegistros : [];
  }

  private async accepted<T extends Answer>(
    { loading, task }: Call,
    send: () => Promise<T>,
  ): Promise<T | undefined> {
    try {
      const answer = await (loading ? this.loading.during(loading, send) : send());
      const { codigoRespuesta, mensajeRespuesta } = statusOf(answer);
      const code = String(codigoRespuesta);
      if (code === '200') return answer;
      const title = code === '404' ? 'Error en servicio' : 'Aviso';
      void this.notifications.showAlertAceptar(title, mensajeRespuesta);
    } catch (error) {
      console.error(error);
      void this.notifications.showAlertAceptar('Error', failedRequest(task));
    }
    return undefined;
  }
}

function statusOf(answer: Answer): Status {
  const { response, wpCod = answer } = answer;
  const status = response
    ? { codigoRespuesta: response.responseCode, mensajeRespuesta: response.responseMessage }
    : wpCod;
  if (status.codigoRespuesta === undefined) throw new Error('The answer has no code');
  return status as Status;
}
