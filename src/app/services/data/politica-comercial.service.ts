import { inject, Injectable } from '@angular/core';
import { PolicyStart, type PoliticaComercialSF } from '../../models/policy';
import { ApexService } from '../apex.service';
import { NotificationsService, type Choice } from '../notifications.service';
import { lineOf, PolicyState, twinsOf } from '../policy/policy-lines';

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
  distribuidores?: { idDistribuidor: string; nombreDistribuidor: string }[];
  politicasComerciales?: Partial<PoliticaComercialSF>[];
}

/** Reads the commercial policy of a point of sale from the org, which alone holds it, and sends it there. */
@Injectable({ providedIn: 'root' })
export class PoliticaComercialService {
  private readonly apex = inject(ApexService);
  private readonly notifications = inject(NotificationsService);
  /** Points of sale that were sent new lines which nobody has read yet. */
  private readonly sent = new Set<string>();

  /** Makes a new line of it, which keeps its product, distributor, estimated volume and offer. */
  createPoliticaComercialObject(line: PoliticaComercialSF): PoliticaComercialSF {
    return Object.assign(line, new PolicyStart());
  }

  /** Null when it could not be read; the user knows why. */
  async getPoliticaComercial(accountId: string, left?: AbortSignal): Promise<Policy | null> {
    const call = {
      left,
      loading: 'Descargando Surtido',
      task: 'obtener las politicas comerciales',
    };
    const route = `getPoliticaComercial/${encodeURIComponent(accountId)}`;
    const answer = await this.apex.get<PolicyAnswer>(route, call);
    if (!answer) return null;
    const { mes, distribuidores, politicasComerciales } = answer;
    if (!distribuidores || !politicasComerciales) {
      this.apex.tell(undefined, call);
      return null;
    }
    return {
      mes,
      distribuidores: distribuidores.map(({ idDistribuidor, nombreDistribuidor }) => ({
        value: idDistribuidor,
        label: nombreDistribuidor,
      })),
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

  guardarPoliticasxPdv(
    accountId: string,
    lines: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
  ): Promise<boolean> {
    return this.save(accountId, lines, comentario, tipo);
  }

  /**
   * When a connection breaks, the browser sends the request again by itself, and the org may have made the new
   * lines each time.
   */
  private async withoutTwins(
    accountId: string,
    lines: PoliticaComercialSF[],
  ): Promise<PoliticaComercialSF[]> {
    const twins = this.sent.has(accountId) ? twinsOf(lines) : [];
    const deleted = twins.map((line) => ({ ...line, estado: PolicyState.Deleted }));
    if (twins.length && !(await this.save(accountId, deleted, '', '0'))) return lines;
    this.sent.delete(accountId);
    return lines.filter((line) => !twins.includes(line));
  }

  private async save(
    accountId: string,
    politicasComerciales: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
    loading?: string,
  ): Promise<boolean> {
    if (politicasComerciales.some(({ Id }) => !Id)) this.sent.add(accountId);
    const answer = await this.apex.post(
      `postPoliticaComercial/${encodeURIComponent(accountId)}`,
      { comentario, tipo, politicasComerciales },
      { loading, task: 'grabar las politicas' },
    );
    return !!answer;
  }
}
