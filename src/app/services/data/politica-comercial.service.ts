import { inject, Injectable } from '@angular/core';
import { PolicyStart, type PoliticaComercialSF } from '../../models/policy';
import { ApexService } from '../apex.service';
import { NotificationsService } from '../notifications.service';

/** "0" saves the lines, "1" asks for their approval. */
type Tipo = '0' | '1';

/** Sends the commercial policy of a point of sale to the org, which alone holds it. */
@Injectable({ providedIn: 'root' })
export class PoliticaComercialService {
  private readonly apex = inject(ApexService);
  private readonly notifications = inject(NotificationsService);

  /** Makes a new line of it, which keeps its product, distributor, estimated volume and offer. */
  createPoliticaComercialObject(line: PoliticaComercialSF): PoliticaComercialSF {
    return Object.assign(line, new PolicyStart());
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

  private async save(
    accountId: string,
    politicasComerciales: PoliticaComercialSF[],
    comentario: string,
    tipo: Tipo,
    loading?: string,
  ): Promise<boolean> {
    const answer = await this.apex.post(
      `postPoliticaComercial/${encodeURIComponent(accountId)}`,
      { comentario, tipo, politicasComerciales },
      { loading, task: 'grabar las politicas' },
    );
    return !!answer;
  }
}
