import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../models/policy';
import type { Row } from '../../models/record';
import { distributorChoices, type DistribuidorLumaro } from '../../models/resegmentation';
import { ApexService } from '../apex.service';
import { HttpService } from '../http.service';
import { NotificationsService, type Choice } from '../notifications.service';
import { lineOf, PolicyState, twinsOf } from '../policy/policy-lines';
import { SavingService, type Task } from '../saving.service';

const object = 'Lum_obj_politicacomercial__c';

/** "0" saves the lines, "1" asks for their approval. */
type Tipo = '0' | '1';

/** The commercial policy of a point of sale, as the org has it. */
export interface Policy {
  /** Up to which month the volumes of the year go, from 0 on. */
  mes: number;
  distribuidores: Choice[];
  lines: PoliticaComercialSF[];
}

interface PolicyAnswer {
  mes: number;
  distribuidores?: DistribuidorLumaro[];
  politicasComerciales?: Partial<PoliticaComercialSF>[];
}

const readingOf = (accountId: string) => `getPoliticaComercial/${encodeURIComponent(accountId)}`;

/** Reads the commercial policy of a point of sale from the org, which alone holds it, and sends it there. */
@Injectable({ providedIn: 'root' })
export class PoliticaComercialService {
  private readonly apex = inject(ApexService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  /** Points of sale that were sent new lines which nobody has read yet. */
  private readonly unread = new Set<string>();

  /** Counts what was sent. Whatever became of it, the org may hold other lines than were read before. */
  sent = 0;

  /** Nothing when it could not be read; the user knows why. */
  async getPoliticaComercial(accountId: string, left?: AbortSignal): Promise<Policy | undefined> {
    const call = {
      left,
      loading: 'Descargando Surtido',
      task: 'obtener las politicas comerciales',
    };
    const answer = await this.apex.get<PolicyAnswer>(readingOf(accountId), call);
    if (!answer) return undefined;
    const { mes, distribuidores, politicasComerciales } = answer;
    if (!distribuidores || !politicasComerciales) {
      this.apex.tell(undefined, call);
      return undefined;
    }
    return {
      mes,
      distribuidores: distributorChoices(distribuidores),
      lines: await this.withoutTwins(accountId, politicasComerciales.map(lineOf)),
    };
  }

  /** Covers the screen, and tells the user of a success too. */
  async guardarListadoPoliticas(
    accountId: string,
    lines: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
  ): Promise<boolean> {
    const saved = await this.save(accountId, lines, comentario, tipo, 'Guardando...');
    if (saved)
      await this.notifications.showAlertAceptar(
        'Grabación realizada',
        'Las politicas se han grabado correctamente.',
      );
    return saved;
  }

  /** Without a word: it fails to its caller, who saves the lines of several points of sale and tells the user once. */
  async guardarPoliticasxPdv(accountId: string, lines: PoliticaComercialSF[]): Promise<void> {
    const { route, body } = this.requestFor(accountId, lines, '', '0');
    await this.apex.request(route, { body });
  }

  /** Changes only these fields of a line. */
  updateLine(line: { Id: string }, changes: Row, task: Task): Promise<boolean> {
    this.sent++;
    return this.saving.update(object, line, changes, task, { isStep: true });
  }

  /**
   * Of these new lines, deletes those that only repeat another one. Marked as deleted, as below, they would come
   * back with the next change to their product's lines.
   */
  async removeTwins(accountId: string, ids: string[]): Promise<void> {
    const { politicasComerciales = [] } = await this.apex.request<PolicyAnswer>(
      readingOf(accountId),
    );
    const lines = politicasComerciales.map(lineOf).filter(({ Id }) => ids.includes(Id!));
    for (const { Id } of twinsOf(lines)) await this.http.deleteRecord(object, Id!);
  }

  /**
   * When a connection breaks, the browser sends the request again by itself, and the org may have made the new
   * lines each time.
   */
  private async withoutTwins(
    accountId: string,
    lines: PoliticaComercialSF[],
  ): Promise<PoliticaComercialSF[]> {
    const twins = this.unread.has(accountId) ? twinsOf(lines) : [];
    const deleted = twins.map((line) => ({ ...line, estado: PolicyState.Deleted }));
    if (twins.length && !(await this.save(accountId, deleted, '', '0'))) return lines;
    this.unread.delete(accountId);
    return lines.filter((line) => !twins.includes(line));
  }

  private async save(
    accountId: string,
    lines: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
    loading?: string,
  ): Promise<boolean> {
    const { route, body } = this.requestFor(accountId, lines, comentario, tipo);
    return !!(await this.apex.post(route, body, { loading, task: 'grabar las politicas' }));
  }

  /** It counts as sent from here on. */
  private requestFor(
    accountId: string,
    politicasComerciales: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
  ) {
    this.sent++;
    if (politicasComerciales.some(({ Id }) => !Id)) this.unread.add(accountId);
    return {
      route: `postPoliticaComercial/${encodeURIComponent(accountId)}`,
      body: { comentario, tipo, politicasComerciales },
    };
  }
}
