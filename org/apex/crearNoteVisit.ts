import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';

const notes = 'Velmo_obj_notaVisita__c';

/**
 * Adds a note to a visit, or changes the note with the given ID. Changes nothing if both the text and the ID
 * are empty. Returns all notes on the visit.
 */
export const crearNoteVisit: ApexRoute = ({ org, query }) => {
  const [visit, text, id] = ['idVisita', 'textoNota', 'idNota'].map(
    (name) => query.get(name) ?? '',
  );
  const storedNote = rowOf(org, notes, id);
  const isValid =
    rowOf(org, 'Event', visit) && (!id || storedNote?.['Velmo_fld_visita__c'] === visit);
  if (!isValid) return { codigoRespuesta: 'KO', listadoNotas: [] };
  const type = org.records.typeOrThrow(notes);
  if (id || text)
    org.records.put(type, {
      Id: org.records.newId(type),
      Velmo_fld_visita__c: visit,
      ...storedNote,
      // Store the text of the note as it arrives. The application encodes it before sending, and decodes it
      // when reading.
      Velmo_fld_texto__c: text,
    });
  const listadoNotas = rowsBy(org, notes, 'Velmo_fld_visita__c', visit).map((note) => ({
    textNota: note['Velmo_fld_texto__c'],
    idNotaVisita: note['Id'],
  }));
  return { codigoRespuesta: 'OK', listadoNotas };
};
