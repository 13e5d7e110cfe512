import { inject, Injectable } from '@angular/core';
import type { PoliticaComercialSF } from '../../models/policy';
import { distributorChoices, type DistribuidorLumaro } from '../../models/resegmentation';
import { ApexService } from '../org/apex.service';
import { NotificationsService, type Choice } from '../screen/notifications.service';
import { Stores } from '../screen/stores';
import { uniqueRecords } from '../utils/lists';
import { isSavedIn, lineOf, PolicyState, duplicatesOf } from './policy/policy-lines';
import type { ReadOptions } from './read-options';

/** Type of a request that sends policy lines: "0" only saves them, "1" also requests their approval. */
type Tipo = '0' | '1';

/** The commercial policy of a point of sale, as it is stored in the org. */
export interface Policy {
  /** Latest month that is included in the volumes of the current year. January is 0. */
  mes: number;
  distribuidores: Choice[];
  lines: PoliticaComercialSF[];
}

interface PolicyAnswer {
  mes: number;
  distribuidores: DistribuidorLumaro[];
  politicasComerciales: Partial<PoliticaComercialSF>[];
}

/** Text for the end of the message "Error en la peticion para …" if policy lines can't be saved. */
export const savePoliciesTask = 'grabar las politicas';

const policyRoute = (accountId: string) => `getPoliticaComercial/${encodeURIComponent(accountId)}`;

/** Saves commercial policies, and reads them from the org whenever a screen needs them. */
@Injectable({ providedIn: 'root' })
export class PoliticaComercialService {
  private readonly apex = inject(ApexService);
  private readonly notifications = inject(NotificationsService);
  /**
   * IDs of the policy lines that each point of sale had when its lines were last read. None of them is a
   * duplicate.
   */
  private readonly previousIds = new Map<string, Set<string | null>>();
  /**
   * New policy lines that were sent for each point of sale since its lines were last read. The org may have
   * created them twice.
   */
  private readonly newLines = new Map<string, PoliticaComercialSF[]>();

  /**
   * Number of save requests so far, including failed ones. If it has increased since a screen read the policy
   * lines, these lines may be outdated.
   */
  saveCount = 0;

  constructor() {
    inject(Stores).register(this);
  }

  clear(): void {
    this.previousIds.clear();
    this.newLines.clear();
  }

  /**
   * Returns the commercial policy of a point of sale, and deletes duplicate lines in the org. If the policy
   * can't be read, tells the user and returns undefined.
   */
  async getPoliticaComercial(
    accountId: string,
    readOptions?: ReadOptions,
  ): Promise<Policy | undefined> {
    const answer = await this.apex.get<PolicyAnswer>(policyRoute(accountId), {
      loading: 'Descargando Surtido',
      task: 'obtener las politicas comerciales',
      requiredFields: ['distribuidores', 'politicasComerciales'],
      ...readOptions,
    });
    if (!answer) return undefined;
    const { mes, distribuidores, politicasComerciales } = answer;
    return {
      mes,
      distribuidores: distributorChoices(distribuidores),
      lines: await this.deleteDuplicates(accountId, politicasComerciales.map(lineOf)),
    };
  }

  /**
   * Saves the policy lines while a loading indicator covers the page. If this fails, tells the user and
   * returns false.
   */
  async guardarListadoPoliticas(
    accountId: string,
    lines: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
  ): Promise<boolean> {
    const { route, body } = this.prepareRequest(accountId, lines, comentario, tipo);
    const isDone = async () => {
      const orgLines = await this.getLines(accountId);
      return lines.every((line) => isSavedIn(orgLines, line));
    };
    const options = { loading: 'Guardando...', task: savePoliciesTask, isDone };
    return !!(await this.apex.post(route, body, options));
  }

  async showSavedMessage(): Promise<void> {
    await this.notifications.showAlertAceptar(
      'Grabación realizada',
      'Las politicas se han grabado correctamente.',
    );
  }

  /** Returns the lines of a commercial policy. If they can't be read, rejects without telling the user. */
  async getLines(accountId: string): Promise<PoliticaComercialSF[]> {
    const answer = await this.apex.request<PolicyAnswer>(policyRoute(accountId), {
      requiredFields: ['politicasComerciales'],
    });
    return this.deleteDuplicates(accountId, answer.politicasComerciales.map(lineOf));
  }

  /**
   * Saves policy lines. If this fails, rejects without telling the user, because the caller saves the lines
   * of several points of sale and shows one message for all.
   */
  async guardarPoliticasxPdv(accountId: string, lines: PoliticaComercialSF[]): Promise<void> {
    const { route, body } = this.prepareRequest(accountId, lines, '', '0');
    await this.apex.request(route, { body });
  }

  /**
   * Deletes duplicate policy lines in the org, and returns the other lines. Duplicates exist if the browser
   * has repeated a request with new lines by itself after a broken connection. Equal lines that existed
   * before the request stay.
   */
  private async deleteDuplicates(
    accountId: string,
    listedLines: PoliticaComercialSF[],
  ): Promise<PoliticaComercialSF[]> {
    const lines = uniqueRecords(listedLines, 'Id');
    const previousIds = this.previousIds.get(accountId);
    const newLines = this.newLines.get(accountId) ?? [];
    const duplicates = previousIds
      ? duplicatesOf(
          newLines,
          lines.filter(({ Id }) => !previousIds.has(Id)),
        )
      : [];
    const deletedLines = duplicates.map((line) => ({ ...line, estado: PolicyState.Deleted }));
    try {
      if (duplicates.length) await this.guardarPoliticasxPdv(accountId, deletedLines);
    } catch (error) {
      console.error(error);
      return lines;
    }
    const remainingLines = lines.filter((line) => !duplicates.includes(line));
    this.previousIds.set(accountId, new Set(remainingLines.map(({ Id }) => Id)));
    this.newLines.delete(accountId);
    return remainingLines;
  }

  /**
   * Returns the path and body of a request that saves policy lines. Remembers the new lines among them, to
   * find duplicates later.
   */
  private prepareRequest(
    accountId: string,
    politicasComerciales: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
  ) {
    this.saveCount++;
    const newLines = politicasComerciales.filter(({ Id }) => !Id);
    this.newLines.set(accountId, [...(this.newLines.get(accountId) ?? []), ...newLines]);
    return {
      route: `postPoliticaComercial/${encodeURIComponent(accountId)}`,
      body: { comentario, tipo, politicasComerciales },
    };
  }
}
