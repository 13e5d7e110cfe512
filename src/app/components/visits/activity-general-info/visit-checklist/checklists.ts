import { developerNames } from '../../../../constants/codes';
import type { RecordType } from '../../../../models/organisation';

/** Fields of both checklists for meetings with distributors, in the order that the org's service requires. */
export const checklistKeys = [
  'vn',
  'numerica',
  'comentVn',
  'comentNumerica',
  'rotacion',
  'comentRotacion',
  'picos',
  'comentPicos',
  'fluctuaciones',
  'comentFluctu',
  'otrosCierreDistr',
  'volumenMix',
  'comentVolumMix',
  'ventaDescuentos',
  'comentVentaDescuent',
  'incidencias',
  'comentIncidencia',
  'seguimientoIncentivos',
  'comentSeguiIncentiv',
  'actividades',
  'comentActividades',
  'revisarPlanCurso',
  'comentRevisPlan',
  'otrosMoviliza',
  'comentarios',
] as const;

type Key = (typeof checklistKeys)[number];
export type TextKey = Extract<Key, `coment${string}` | `otros${string}`>;
type AnswerKey = Exclude<Key, TextKey>;

/**
 * Answers and comments of a checklist. An answer is true for OK, false for NO, and null for an unanswered
 * question.
 */
export type ChecklistAnswers = Record<AnswerKey, boolean | null> & Record<TextKey, string | null>;

interface Question {
  label: string;
  answer: AnswerKey;
  comment: TextKey;
}

/** Questions that the sales manager discusses in a meeting with a distributor. */
export interface Checklist {
  questions: Question[];
  others: TextKey;
}

const closing: Checklist = {
  questions: [
    { label: 'VN (Precios, Descuentos, Bolsa, etc,..)', answer: 'vn', comment: 'comentVn' },
    {
      label: 'Numérica (Captaciones, Fidelización y Tasa de Fuga)',
      answer: 'numerica',
      comment: 'comentNumerica',
    },
    { label: 'Rotación', answer: 'rotacion', comment: 'comentRotacion' },
    {
      label: 'Volumen, penetración y saturación (Picos)',
      answer: 'picos',
      comment: 'comentPicos',
    },
    {
      label: "Fluctuaciones de consumo y/o desviaciones de AAEE's en curso",
      answer: 'fluctuaciones',
      comment: 'comentFluctu',
    },
  ],
  others: 'otrosCierreDistr',
};

const mobilisation: Checklist = {
  questions: [
    { label: 'Revisar Planes en Curso', answer: 'revisarPlanCurso', comment: 'comentRevisPlan' },
    { label: 'Volumen y Mix', answer: 'volumenMix', comment: 'comentVolumMix' },
    {
      label: 'Venta Neta y Descuentos',
      answer: 'ventaDescuentos',
      comment: 'comentVentaDescuent',
    },
    { label: 'Incidencias', answer: 'incidencias', comment: 'comentIncidencia' },
    {
      label: 'Seguimiento de incentivos',
      answer: 'seguimientoIncentivos',
      comment: 'comentSeguiIncentiv',
    },
    { label: 'Actividades Promocionales', answer: 'actividades', comment: 'comentActividades' },
  ],
  others: 'otrosMoviliza',
};

const answerKeys = new Set<Key>(
  [closing, mobilisation].flatMap(({ questions }) => questions.map(({ answer }) => answer)),
);
export const isAnswer = (key: Key) => answerKeys.has(key);

/**
 * Returns the checklist for a closing meeting or a mobilisation meeting, or undefined for other types of
 * meetings. Mobilisation meetings are recognised by the label of their type.
 */
export function checklistOf(type: RecordType | undefined): Checklist | undefined {
  if (type?.DeveloperName === developerNames.event.Velmo_rt_reunionCierreConDistribuidor)
    return closing;
  return type?.Name === 'Reunión de Movilización Distribuidor' ? mobilisation : undefined;
}

/**
 * Returns an error message if a checklist question has neither the answer OK nor a comment. Otherwise returns
 * an empty text.
 */
export function missingAnswerMessage(
  { answer, comment }: Question,
  answers: Partial<ChecklistAnswers>,
): string {
  if (answers[answer] || answers[comment]) return '';
  return answers[answer] === false
    ? 'Necesitas rellenar este campo'
    : 'Marque OK o escriba un comentario';
}
