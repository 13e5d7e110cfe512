import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../models/policy';
import { distributorChoices, type DistribuidorLumaro } from '../../models/resegmentation';
import { ApexService } from '../org/apex.service';
import { NotificationsService, type Choice } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { isIn, lineOf, PolicyState, twinsOf } from './policy/policy-lines';
import type { Reading } from './reading';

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

/** Completes "Error en la peticion para …". */
export const savingPolicies = 'grabar las politicas';

const readingOf = (accountId: string) => `getPoliticaComercial/${encodeURIComponent(accountId)}`;

/** Reads the commercial policy of a point of sale from the org, which alone holds it, and sends it there. */
@Injectable({ providedIn: 'root' })
export class PoliticaComercialService {
  private readonly apex = inject(ApexService);
  private readonly notifications = inject(NotificationsService);
  /** By the points of sale: which lines there were when they were read, and the new ones that were sent since. */
  private readonly known = new Map<string, Set<string | null>>();
  private readonly added = new Map<string, PoliticaComercialSF[]>();

  /** Counts what was sent. Whatever became of it, the org may hold other lines than were read before. */
  sent = 0;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.known.clear();
    this.added.clear();
  }

  /** Nothing when it could not be read; the user knows why. Lines that the org has made twice are deleted there. */
  async getPoliticaComercial(
    accountId: string,
    { left, task = 'obtener las politicas comerciales' }: Reading = {},
  ): Promise<Policy | undefined> {
    const call = { left, loading: 'Descargando Surtido', task };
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

  /** Covers the screen, and tells the user of a failure. */
  async guardarListadoPoliticas(
    accountId: string,
    lines: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
  ): Promise<boolean> {
    const { route, body } = this.requestFor(accountId, lines, comentario, tipo);
    const isDone = async () => {
      const held = await this.getLines(accountId);
      return lines.every((line) => isIn(held, line));
    };
    const call = { loading: 'Guardando...', task: savingPolicies, isDone };
    return !!(await this.apex.post(route, body, call));
  }

  async tellSaved(): Promise<void> {
    await this.notifications.showAlertAceptar(
      'Grabación realizada',
      'Las politicas se han grabado correctamente.',
    );
  }

  /** The lines alone. What fails, fails to the caller without a word. */
  async getLines(accountId: string): Promise<PoliticaComercialSF[]> {
    const { politicasComerciales } = await this.apex.request<PolicyAnswer>(readingOf(accountId));
    if (!politicasComerciales) throw new Error('The answer has no lines');
    return this.withoutTwins(accountId, politicasComerciales.map(lineOf));
  }

  /** Without a word: it fails to its caller, who saves the lines of several points of sale and tells the user once. */
  async guardarPoliticasxPdv(accountId: string, lines: PoliticaComercialSF[]): Promise<void> {
    const { route, body } = this.requestFor(accountId, lines, '', '0');
    await this.apex.request(route, { body });
  }

  /**
   * When a connection breaks, the browser sends the request again by itself, and the org may have made the new
   * lines each time. Only what can have come so is deleted.
   */
  private async withoutTwins(
    accountId: string,
    lines: PoliticaComercialSF[],
  ): Promise<PoliticaComercialSF[]> {
    const known = this.known.get(accountId);
    const added = this.added.get(accountId) ?? [];
    const twins = known
      ? twinsOf(
          added,
          lines.filter(({ Id }) => !known.has(Id)),
        )
      : [];
    const deleted = twins.map((line) => ({ ...line, estado: PolicyState.Deleted }));
    try {
      if (twins.length) await this.guardarPoliticasxPdv(accountId, deleted);
    } catch (error) {
      console.error(error);
      return lines;
    }
    const left = lines.filter((line) => !twins.includes(line));
    this.known.set(accountId, new Set(left.map(({ Id }) => Id)));
    this.added.delete(accountId);
    return left;
  }

  /** It counts as sent from here on. */
  private requestFor(
    accountId: string,
    politicasComerciales: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
  ) {
    this.sent++;
    const added = politicasComerciales.filter(({ Id }) => !Id);
    this.added.set(accountId, [...(this.added.get(accountId) ?? []), ...added]);
    return {
      route: `postPoliticaComercial/${encodeURIComponent(accountId)}`,
      body: { comentario, tipo, politicasComerciales },
    };
  }
}
