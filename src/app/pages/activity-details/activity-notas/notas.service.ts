import { inject, Injectable } from '@angular/core';
import { ApexRefusal, ApexService } from '../../../services/apex.service';

export interface Nota {
  idNota: string;
  textoNota: string;
}

/** A new note that may have to be sent more than once. */
export interface NewNota {
  /** Ids of the notes that were there before. */
  known?: string[];
  /** Its text as it went out last, in the org's form. */
  sent?: string;
  /** Once it is known that the org has it. */
  idNota?: string;
}

interface Answer {
  listadoNotas: { idNotaVisita: string; textNota: string | null }[];
}

/** The org keeps texts as an address would carry them. Half an emoji has no such form. */
export const storedForm = (text: string) => encodeURI(text.replace(/\p{Surrogate}/gu, '\ufffd'));

const isNew =
  ({ known = [], sent }: NewNota) =>
  ({ idNota, textoNota }: Nota) =>
    !known.includes(idNota) && storedForm(textoNota) === sent;

/**
 * The notes that the org keeps of a visit. Each call gives all of them, as they are afterwards. Texts to be saved
 * come in the org's form.
 */
@Injectable({ providedIn: 'root' })
export class NotasService {
  private readonly apex = inject(ApexService);

  list(idVisita: string): Promise<Nota[]> {
    return this.call(idVisita, '', '');
  }

  /**
   * Given again after a failure, a note that the org has all the same is changed to what it is now. What a browser
   * sends twice by itself, when a connection breaks, does make two: the org has no way to delete one.
   */
  async create(idVisita: string, nota: string, begun: NewNota): Promise<Nota[]> {
    if (!begun.known || begun.sent !== undefined) {
      const notas = await this.list(idVisita);
      begun.known ??= notas.map(({ idNota }) => idNota);
      begun.idNota ??= notas.find(isNew(begun))?.idNota;
    }
    if (begun.idNota) return this.modify(idVisita, nota, begun.idNota);
    begun.sent = nota;
    return this.save(idVisita, nota, '', isNew(begun));
  }

  modify(idVisita: string, nota: string, id: string): Promise<Nota[]> {
    const isChanged = ({ idNota, textoNota }: Nota) =>
      idNota === id && storedForm(textoNota) === nota;
    return this.save(idVisita, nota, id, isChanged);
  }

  /** Where the answer was lost, the org is asked whether it has the note. */
  private async save(
    idVisita: string,
    nota: string,
    idNota: string,
    isSaved: (nota: Nota) => boolean,
  ): Promise<Nota[]> {
    try {
      return await this.call(idVisita, nota, idNota);
    } catch (error) {
      if (error instanceof ApexRefusal) throw error;
      const notas = await this.list(idVisita).catch(() => []);
      if (notas.some(isSaved)) return notas;
      throw error;
    }
  }

  private async call(idVisita: string, nota: string, idNota: string): Promise<Nota[]> {
    const { listadoNotas } = await this.apex.request<Answer>(
      `crearNoteVisit?idVisita=${idVisita}&textoNota=${encodeURIComponent(nota)}&idNota=${idNota}`,
    );
    return listadoNotas.map(({ idNotaVisita, textNota }) => ({
      idNota: idNotaVisita,
      textoNota: decodeURI(textNota ?? ''),
    }));
  }
}
