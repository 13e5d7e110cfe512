import { inject, Injectable } from '@angular/core';
import { UserDataService } from '../../../../services/data/user-data.service';
import { ListedTexts, typedForm, type ListedText } from '../../../../services/org/listed-texts';
import { addressParameters } from '../../../../services/utils/address-parameters';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import {
  ApexRefusal,
  ChangedElsewhere,
  deletedElsewhere,
} from '../../../../services/utils/messages';

export interface Comentario extends ListedText {
  fecha: string | null;
  usuario: string | null;
}

interface Answer {
  listadoComentarios: {
    textoComentario: string | null;
    idComentario: string;
    fecha: string | null;
    usuario: string | null;
  }[];
}

/** The comments that the org keeps on an account. The page provides it: all that is written there has one date. */
@Injectable()
export class ComentariosService extends ListedTexts<Comentario> {
  private readonly dates = inject(DateUtilsService);
  private readonly usuario = inject(UserDataService).getMyUser()?.Name;
  private readonly now = this.dates.formatCreatedDated();

  /** Rejects with a `ChangedElsewhere` if a colleague has deleted the comment: the org's service gives no reason. */
  override async modify(
    idCuenta: string,
    texto: string,
    comentario: ListedText,
  ): Promise<Comentario[]> {
    try {
      return await super.modify(idCuenta, texto, comentario);
    } catch (error) {
      if (!(error instanceof ApexRefusal)) throw error;
      const comentarios = await this.list(idCuenta).catch(() => undefined);
      const isThere = ({ ids }: Comentario) => ids.some((id) => comentario.ids.includes(id));
      if (!comentarios || comentarios.some(isThere)) throw error;
      throw new ChangedElsewhere(deletedElsewhere);
    }
  }

  protected async call(
    idCuenta: string,
    textoComentario: string,
    idComentario: string,
  ): Promise<Comentario[]> {
    const [fecha, usuario] = textoComentario ? [this.now, this.usuario] : [];
    const parameters = { idCuenta, textoComentario, idComentario, fecha, usuario };
    const { listadoComentarios } = await this.apex.request<Answer>(
      `crearComentarioAccount?${addressParameters(parameters)}`,
    );
    return joinTwins(
      listadoComentarios.map(({ idComentario, textoComentario, fecha, usuario }) => ({
        ids: [idComentario],
        text: typedForm(textoComentario),
        fecha,
        usuario,
      })),
    );
  }

  protected override isSaved(comentario: Comentario, text: string): boolean {
    const { fecha, usuario } = comentario;
    return (
      super.isSaved(comentario, text) &&
      usuario === this.usuario &&
      this.dates.isSameDate(fecha, this.now)
    );
  }
}

/** Comments that are alike to the second were sent twice by a browser. The user sees and changes them as one. */
function joinTwins(comentarios: Comentario[]): Comentario[] {
  const joined = new Map<string, Comentario>();
  for (const { ids, ...comentario } of comentarios) {
    const key = JSON.stringify(comentario);
    joined.set(key, { ...comentario, ids: [...(joined.get(key)?.ids ?? []), ...ids] });
  }
  return [...joined.values()];
}
