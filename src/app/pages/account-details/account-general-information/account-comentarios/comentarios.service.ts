import { inject, Injectable } from '@angular/core';
import { UserDataService } from '../../../../services/data/user-data.service';
import { ListedTexts, decodeText, type ListedText } from '../../../../services/org/listed-texts';
import { addressParameters } from '../../../../services/utils/address-parameters';
import { DateUtilsService } from '../../../../services/utils/date-utils.service';
import {
  ApexRefusal,
  ChangedElsewhere,
  deletedElsewhereMessage,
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

/**
 * Reads and writes the comments on an account. Each page has its own instance, because every comment is saved
 * with the time at which the user opened the page.
 */
@Injectable()
export class ComentariosService extends ListedTexts<Comentario> {
  private readonly dates = inject(DateUtilsService);
  private readonly usuario = inject(UserDataService).getMyUser()?.Name;
  private readonly openedAt = this.dates.formatCreatedDated();

  /**
   * Changes a comment. Rejects with a `ChangedElsewhere` if a colleague has deleted it. The org gives no
   * reason when it rejects a change, so the list is read to find out whether the comment still exists.
   */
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
      const isSameComment = ({ ids }: Comentario) => ids.some((id) => comentario.ids.includes(id));
      if (!comentarios || comentarios.some(isSameComment)) throw error;
      throw new ChangedElsewhere(deletedElsewhereMessage);
    }
  }

  protected async call(
    idCuenta: string,
    textoComentario: string,
    idComentario: string,
  ): Promise<Comentario[]> {
    const [fecha, usuario] = textoComentario ? [this.openedAt, this.usuario] : [];
    const parameters = { idCuenta, textoComentario, idComentario, fecha, usuario };
    const { listadoComentarios } = await this.apex.request<Answer>(
      `crearComentarioAccount?${addressParameters(parameters)}`,
      { requiredLists: ['listadoComentarios'] },
    );
    return mergeDuplicates(
      listadoComentarios.map(({ idComentario, textoComentario, fecha, usuario }) => ({
        ids: [idComentario],
        text: decodeText(textoComentario),
        fecha,
        usuario,
      })),
    );
  }

  protected override isSaved(comentario: Comentario, text: string): boolean {
    return super.isSaved(comentario, text) && comentario.usuario === this.usuario;
  }
}

/**
 * Merges comments with the same text, author and time into one, because a browser can send a comment twice.
 * If the user changes a merged comment, all its copies are changed.
 */
function mergeDuplicates(comentarios: Comentario[]): Comentario[] {
  const merged = new Map<string, Comentario>();
  for (const { ids, ...comentario } of comentarios) {
    const key = JSON.stringify(comentario);
    merged.set(key, { ...comentario, ids: [...(merged.get(key)?.ids ?? []), ...ids] });
  }
  return [...merged.values()];
}
