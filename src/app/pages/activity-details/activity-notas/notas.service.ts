import { Injectable } from '@angular/core';
import { ListedTexts, decodeText, type ListedText } from '../../../services/org/listed-texts';

interface Answer {
  listadoNotas: { idNotaVisita: string; textNota: string | null }[];
}

/** Reads and saves the notes about a visit in the org. */
@Injectable({ providedIn: 'root' })
export class NotasService extends ListedTexts<ListedText> {
  protected async call(idVisita: string, nota: string, idNota: string): Promise<ListedText[]> {
    const { listadoNotas } = await this.apex.request<Answer>(
      `crearNoteVisit?idVisita=${idVisita}&textoNota=${encodeURIComponent(nota)}&idNota=${idNota}`,
    );
    return listadoNotas.map(({ idNotaVisita, textNota }) => ({
      ids: [idNotaVisita],
      text: decodeText(textNota),
    }));
  }
}
