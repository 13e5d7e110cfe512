import type { Resultado } from '../../../models/objectives';
import type { NeededField } from '../../../services/screen/refused-fields.service';

/** What the user reads when a result cannot be saved. */
type Refusal = [header: string, message: string];

/** A day, a number or a brand that a result carries beside its answer and its comment. */
export interface ResultField {
  name: keyof Resultado;
  kind: 'day' | 'number' | 'brand';
  /** In the form of a new result. */
  title: string;
  /** In the list, where it differs. */
  listTitle?: string;
  /** In the form that corrects a result, where it differs from the list. */
  editTitle?: string;
  /** The result cannot be without it. */
  missing?: Refusal;
}

interface FieldsOfResult {
  objective: string;
  result: string;
  /** Only these ask for the fields. */
  answers?: string[];
  /** With these a result that had them loses them. */
  emptiedBy?: string[];
  fields: ResultField[];
}

/** Objectives whose results have no answer. */
const withoutAnswer = ['65', '67'];
const outletWon = '178';

const start: ResultField = {
  name: 'Velmo_fld_FechaInicio__c',
  kind: 'day',
  title: 'Fecha de Inicio',
};
const end: ResultField = {
  name: 'Velmo_fld_FechaFinalizacion__c',
  kind: 'day',
  title: 'Fecha Finalización',
};

const boxes = (tier: 1 | 2 | 3): ResultField => ({
  name: `Velmo_fld_CajasTramo${tier}__c`,
  kind: 'number',
  title: `Total Cajas(€) Tramo ${tier}`,
  editTitle: `Total Caja(€) Tramo ${tier}`,
});
const discount = (tier: 1 | 2 | 3): ResultField => ({
  name: `Velmo_fld_RapelcajaTramo${tier}__c`,
  kind: 'number',
  title: `Rappel por Caja Tramo ${tier}`,
  listTitle: `Rappel por caja Tramo ${tier}`,
});
const needed = (field: ResultField, message: string): ResultField => ({
  ...field,
  missing: ['Respuesta obligatoria', message],
});

const fieldsOfResults: FieldsOfResult[] = [
  {
    objective: '65',
    result: '200',
    fields: [
      start,
      {
        name: 'Velmo_fld_MCajasSemanaAct__c',
        kind: 'number',
        title: 'Media Cajas/Semana Actual(NºCajas)',
        editTitle: 'Caja Semanal Actual',
      },
      {
        name: 'Velmo_fld_MCajasSemanaIncr__c',
        kind: 'number',
        title: 'Media Cajas/Semana Incremental(NºCajas)',
        editTitle: 'Caja Semanal Incremental',
      },
      {
        name: 'Velmo_fld_RapelCaja__c',
        kind: 'number',
        title: 'Rápel por caja(€)',
        listTitle: 'Rápel por Caja(€)',
      },
      end,
    ],
  },
  {
    objective: '67',
    result: '203',
    fields: [
      needed(start, 'La fecha de inicio es obligatoria'),
      needed(boxes(1), 'El campo Total Cajas Tramo 1 es obligatorio'),
      boxes(2),
      boxes(3),
      needed(discount(1), 'El campo Rappel por Caja Tramo 1 es obligatorio'),
      discount(2),
      discount(3),
      needed(end, 'La fecha de finalización es obligatoria'),
    ],
  },
  {
    objective: '76',
    result: '216',
    answers: ['98', '99', '100', '102'],
    emptiedBy: ['64', '66', '101'],
    fields: [
      {
        name: 'Velmo_fld_MarcaPLV__c',
        kind: 'brand',
        title: 'Marca',
        missing: ['Marca obligatoria', 'La Marca es obligatoria'],
      },
      {
        name: 'Velmo_fld_NumJuegosTerrazas__c',
        kind: 'number',
        title: 'Nº Juegos de Terrazas',
        missing: ['Numero Terrazas obligatorio', 'El campo de numero de terrazas es obligatorio.'],
      },
      {
        name: 'Velmo_fld_NumSombrillas__c',
        kind: 'number',
        title: 'Nº de Sombrillas',
        listTitle: 'Nº Sombrillas',
        missing: [
          'Numero Sombrillas obligatorio',
          'El campo de numero de sombrillas es obligatorio.',
        ],
      },
    ],
  },
];

const isEmpty = (value: unknown) => value === null || value === undefined || value === '';

export const hasAnswer = ({ Velmo_fld_objetivos__c }: Resultado) =>
  !withoutAnswer.includes(Velmo_fld_objetivos__c);

/** What the result of this objective, with this answer, says beside them. */
export const fieldsOf = (result: Resultado): ResultField[] =>
  fieldsOfResults.find(
    ({ objective, result: code, answers }) =>
      objective === result.Velmo_fld_objetivos__c &&
      code === result.Velmo_fld_resultado__c &&
      (!answers || answers.includes(result.Velmo_fld_respuestaDelResultado__c)),
  )?.fields ?? [];

/**
 * What can be corrected, the period first. Where a result has an answer, that and the comment are all.
 */
export const correctionOf = (result: Resultado): ResultField[] =>
  hasAnswer(result)
    ? []
    : fieldsOf(result).toSorted((a, b) => Number(b.kind === 'day') - Number(a.kind === 'day'));

/** As the org is to hold them: what is empty is null. */
const valuesIn = (result: Resultado, fields: ResultField[]): Partial<Resultado> =>
  Object.fromEntries(fields.map(({ name }) => [name, isEmpty(result[name]) ? null : result[name]]));
const nothingIn = (fields: ResultField[]): Partial<Resultado> =>
  Object.fromEntries(fields.map(({ name }) => [name, null]));

/** What a new result says, and null for the fields that it does not have. */
export const valuesOf = (result: Resultado): Partial<Resultado> => ({
  ...nothingIn(fieldsOfResults.flatMap(({ fields }) => fields)),
  ...valuesIn(result, fieldsOf(result)),
});

/** What a correction changes. The org may hold more, which stays unless a new answer rules it out. */
export function correctedValuesOf(result: Resultado, before: Resultado): Partial<Resultado> {
  const { Velmo_fld_respuestaDelResultado__c: answer } = result;
  const emptied = fieldsOfResults.find(
    ({ objective, emptiedBy }) =>
      objective === result.Velmo_fld_objetivos__c &&
      answer !== before.Velmo_fld_respuestaDelResultado__c &&
      emptiedBy?.includes(answer),
  );
  return { ...valuesIn(result, correctionOf(result)), ...nothingIn(emptied?.fields ?? []) };
}

/** What a new result cannot be without. */
export function neededBy(result: Resultado): NeededField[] {
  const names: (keyof Resultado)[] = ['Velmo_fld_resultado__c'];
  if (result.Velmo_fld_resultado__c === outletWon) names.push('Velmo_fld_respuestaDelResultado__c');
  for (const { name, missing } of fieldsOf(result)) if (missing) names.push(name);
  return names.map((name) => [name, '', result[name]]);
}

/** Why a new result cannot be saved; the first reason counts. */
export function refusalOf(result: Resultado, isRepeated: boolean): Refusal | undefined {
  if (!result.Velmo_fld_resultado__c)
    return ['Resultado obligatorio', 'Debe seleccionar un resultado.'];
  if (isRepeated) return ['Resultado duplicado', 'El resultado ya existe para esta visita.'];
  if (result.Velmo_fld_resultado__c === outletWon && !result.Velmo_fld_respuestaDelResultado__c)
    return [
      'Respuesta obligatoria',
      "Debes seleccionar una respuesta para el resultado 'He captado el punto de venta'",
    ];
  return fieldsOf(result).find(({ name, missing }) => missing && isEmpty(result[name]))?.missing;
}
