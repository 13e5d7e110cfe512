import { developerNames } from '../../../../constants/codes';
import type { RecordType } from '../../../../models/organisation';

/** What the org keeps of both lists, in the order in which it takes them. */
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

/** An answer is OK (true) or NO. What the org has nothing for is null. */
export type ChecklistAnswers = Record<AnswerKey, boolean | null> & Record<TextKey, string | null>;

interface Question {
  label: string;
  answer: AnswerKey;
  comment: TextKey;
}

/** The points that the manager goes through with a distributor in a meeting. */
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

/** Only two kinds of meeting have one. The org knows the second by its label. */
export function checklistOf(type: RecordType | undefined): Checklist | undefined {
  if (type?.DeveloperName === developerNames.event.Velmo_rt_reunionCierreConDistribuidor)
    return closing;
  return type?.Name === 'Reunión de Movilización Distribuidor' ? mobilisation : undefined;
}

/** What a point lacks that is neither OK nor has a comment. */
export function lackOf({ answer, comment }: Question, answers: Partial<ChecklistAnswers>): string {
  if (answers[answer] || answers[comment]) return '';
  return answers[answer] === false
    ? 'Necesitas rellenar este campo'
    : 'Marque OK o escriba un comentario';
}
