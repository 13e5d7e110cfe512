import { inject, Injectable } from '@angular/core';
import { ListedTexts, decodeText, type ListedText } from '../../../services/org/listed-texts';
import { UnsavedTexts } from '../../../services/saving/unsaved-texts';
import { VisitFormRegistry } from '../../../services/visits/visit-form-registry';

interface Answer {
  listadoNotas: { idNotaVisita: string; textNota: string | null }[];
}

/** Reads and saves the notes about a visit in the org. */
@Injectable({ providedIn: 'root' })
export class NotasService extends ListedTexts<ListedText> {
  constructor() {
    super();
    const unsavedTexts = inject(UnsavedTexts);
    inject(VisitFormRegistry).register({
      findValidationError: ({ Id }) =>
        unsavedTexts.hasAnyOf(Id)
          ? 'Hay una nota sin guardar: guárdela o descártela en «Notas de la visita».'
          : undefined,
    });
  }

  protected async call(idVisita: string, nota: string, idNota: string): Promise<ListedText[]> {
    const { listadoNotas } = await this.apex.request<Answer>(
      `crearNoteVisit?idVisita=${idVisita}&textoNota=${encodeURIComponent(nota)}&idNota=${idNota}`,
      { requiredLists: ['listadoNotas'] },
    );
    return listadoNotas.map(({ idNotaVisita, textNota }) => ({
      ids: [idNotaVisita],
      text: decodeText(textNota),
    }));
  }
}
