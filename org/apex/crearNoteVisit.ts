import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';

const notes = 'Velmo_obj_notaVisita__c';

/**
 * Adds a note, or changes the one with the given ID. If text and ID are empty, changes nothing. In each case,
 * returns all notes on the visit.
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
      // Store the text as received: the application encodes it itself and decodes it when it reads it.
      Velmo_fld_texto__c: text,
    });
  const listadoNotas = rowsBy(org, notes, 'Velmo_fld_visita__c', visit).map((note) => ({
    textNota: note['Velmo_fld_texto__c'],
    idNotaVisita: note['Id'],
  }));
  return { codigoRespuesta: 'OK', listadoNotas };
};
