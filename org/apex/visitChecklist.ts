import type { Row } from '../records';
import type { ApexRoute } from './route';
import { putLines, rowOf, rowsBy } from './rows';

const complements = 'Velmo_obj_complementarioVisitas__c';
const unknownVisit = { codigoRespuesta: '404', mensajeRespuesta: 'Visita no encontrada' };

/**
 * Yes-or-no questions in the checklists of the two kinds of distributor meetings, by their names in requests.
 */
const questions = [
  'vn',
  'numerica',
  'rotacion',
  'picos',
  'fluctuaciones',
  'revisarPlanCurso',
  'volumenMix',
  'ventaDescuentos',
  'incidencias',
  'seguimientoIncentivos',
  'actividades',
];
const texts = [
  'comentVn',
  'comentNumerica',
  'comentRotacion',
  'comentPicos',
  'comentFluctu',
  'otrosCierreDistr',
  'comentRevisPlan',
  'comentVolumMix',
  'comentVentaDescuent',
  'comentIncidencia',
  'comentSeguiIncentiv',
  'comentActividades',
  'otrosMoviliza',
  'comentarios',
];
const fieldOf = (key: string) =>
  `Velmo_fld_${key === 'revisarPlanCurso' ? 'revisarPlanes' : key}__c`;

/** Returns the checklist of a meeting with a distributor. The response is encoded as JSON twice. */
export const getCompVisita: ApexRoute = ({ org, query }) => {
  const visit = query.get('idVisita');
  if (!rowOf(org, 'Event', visit)) return JSON.stringify({ respuesta: unknownVisit });
  const [storedChecklist] = rowsBy(org, complements, 'Name', visit);
  return JSON.stringify({
    respuesta: { codigoRespuesta: '200', mensajeRespuesta: '' },
    idVisita: storedChecklist ? visit : null,
    ...Object.fromEntries(
      [...questions, ...texts].map((key) => [key, storedChecklist?.[fieldOf(key)] ?? null]),
    ),
  });
};

/**
 * Replaces the checklist of a meeting. Each answer is the text "true" or "false". Any other value means that
 * the question is unanswered.
 */
export const postCheck: ApexRoute = ({ org, body }) => {
  const { idVisita, ...values } = body as Row & { idVisita: string };
  if (!rowOf(org, 'Event', idVisita)) return unknownVisit;
  const answerValues: Row = { true: true, false: false };
  const row = Object.fromEntries([
    ...questions.map((key) => [fieldOf(key), answerValues[values[key] as string] ?? null]),
    ...texts.map((key) => [fieldOf(key), values[key] ?? null]),
  ]) as Row;
  putLines(org, complements, 'Name', idVisita, [row]);
  return { codigoRespuesta: '200', mensajeRespuesta: 'OK' };
};
