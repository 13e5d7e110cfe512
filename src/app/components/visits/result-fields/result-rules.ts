import type { Resultado } from '../../../models/objectives';
import type { MandatoryField } from '../../../services/screen/refused-fields.service';

/** Title and text of the message that explains why a result can't be saved. */
type ValidationError = [header: string, message: string];

/**
 * Additional field that only some results have, such as a start date. All results have a comment, and most
 * have an answer.
 */
export interface ResultField {
  name: keyof Resultado;
  kind: 'day' | 'number' | 'brand';
  /** Title of the field in the form for a new result. */
  title: string;
  /** Title of the field in the list of results, if it differs from the title in the form for a new result. */
  listTitle?: string;
  /**
   * Title of the field in the dialog for correcting a result, if it differs from the title in the list of
   * results.
   */
  editTitle?: string;
  /** Message that is shown if the user leaves the field empty. Fields without such a message are optional. */
  missingError?: ValidationError;
}

interface FieldsOfResult {
  objective: string;
  result: string;
  /**
   * Codes of the answers with which a result has additional fields, such as the brand of terrace material.
   * Without this list, a result has its additional fields with every answer.
   */
  answers?: string[];
  /**
   * Codes of the answers with which a result needs no additional fields, such as the brand of terrace
   * material. If the user corrects a result and chooses one of these answers, its additional fields are
   * cleared.
   */
  clearedByAnswers?: string[];
  fields: ResultField[];
}

/** Codes of the objectives whose results consist of figures only, without an answer to choose. */
const objectivesWithoutAnswer = ['65', '67'];
const outletCaptured = '178';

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
const required = (field: ResultField, message: string): ResultField => ({
  ...field,
  missingError: ['Respuesta obligatoria', message],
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
      required(start, 'La fecha de inicio es obligatoria'),
      required(boxes(1), 'El campo Total Cajas Tramo 1 es obligatorio'),
      boxes(2),
      boxes(3),
      required(discount(1), 'El campo Rappel por Caja Tramo 1 es obligatorio'),
      discount(2),
      discount(3),
      required(end, 'La fecha de finalización es obligatoria'),
    ],
  },
  {
    objective: '76',
    result: '216',
    answers: ['98', '99', '100', '102'],
    clearedByAnswers: ['64', '66', '101'],
    fields: [
      {
        name: 'Velmo_fld_MarcaPLV__c',
        kind: 'brand',
        title: 'Marca',
        missingError: ['Marca obligatoria', 'La Marca es obligatoria'],
      },
      {
        name: 'Velmo_fld_NumJuegosTerrazas__c',
        kind: 'number',
        title: 'Nº Juegos de Terrazas',
        missingError: [
          'Numero Terrazas obligatorio',
          'El campo de numero de terrazas es obligatorio.',
        ],
      },
      {
        name: 'Velmo_fld_NumSombrillas__c',
        kind: 'number',
        title: 'Nº de Sombrillas',
        listTitle: 'Nº Sombrillas',
        missingError: [
          'Numero Sombrillas obligatorio',
          'El campo de numero de sombrillas es obligatorio.',
        ],
      },
    ],
  },
];

const isEmpty = (value: unknown) => value === null || value === undefined || value === '';

export const hasAnswer = ({ Velmo_fld_objetivos__c }: Resultado) =>
  !objectivesWithoutAnswer.includes(Velmo_fld_objetivos__c);

/**
 * Returns the additional fields, such as a start date, that a result has because of its objective, type and
 * answer.
 */
export const fieldsOf = (result: Resultado): ResultField[] =>
  fieldsOfResults.find(
    ({ objective, result: code, answers }) =>
      objective === result.Velmo_fld_objetivos__c &&
      code === result.Velmo_fld_resultado__c &&
      (!answers || answers.includes(result.Velmo_fld_respuestaDelResultado__c)),
  )?.fields ?? [];

/**
 * Returns the additional fields, such as a start date, that the user can correct. Dates come first. If a
 * result has an answer, its additional fields can't be corrected.
 */
export const correctableFieldsOf = (result: Resultado): ResultField[] =>
  hasAnswer(result)
    ? []
    : fieldsOf(result).toSorted((a, b) => Number(b.kind === 'day') - Number(a.kind === 'day'));

/** Returns the values of the given fields of a result as the org expects them, with null for empty fields. */
const valuesIn = (result: Resultado, fields: ResultField[]): Partial<Resultado> =>
  Object.fromEntries(fields.map(({ name }) => [name, isEmpty(result[name]) ? null : result[name]]));
const emptyValuesOf = (fields: ResultField[]): Partial<Resultado> =>
  Object.fromEntries(fields.map(({ name }) => [name, null]));

/**
 * Returns the values of all additional fields, such as a start date, for a new result. Fields that the result
 * doesn't have are null.
 */
export const valuesOf = (result: Resultado): Partial<Resultado> => ({
  ...emptyValuesOf(fieldsOfResults.flatMap(({ fields }) => fields)),
  ...valuesIn(result, fieldsOf(result)),
});

/**
 * Returns the additional fields that are sent when the user corrects a result. They are the fields that the
 * user can correct, and those that the new answer doesn't need, which are sent as null.
 */
export function correctedValuesOf(result: Resultado, previous: Resultado): Partial<Resultado> {
  const { Velmo_fld_respuestaDelResultado__c: answer } = result;
  const clearedGroup = fieldsOfResults.find(
    ({ objective, clearedByAnswers }) =>
      objective === result.Velmo_fld_objetivos__c &&
      answer !== previous.Velmo_fld_respuestaDelResultado__c &&
      clearedByAnswers?.includes(answer),
  );
  return {
    ...valuesIn(result, correctableFieldsOf(result)),
    ...emptyValuesOf(clearedGroup?.fields ?? []),
  };
}

/** Returns the required fields of a new result with their values. */
export function requiredFieldsOf(result: Resultado): MandatoryField[] {
  const names: (keyof Resultado)[] = ['Velmo_fld_resultado__c'];
  if (result.Velmo_fld_resultado__c === outletCaptured)
    names.push('Velmo_fld_respuestaDelResultado__c');
  for (const { name, missingError } of fieldsOf(result)) if (missingError) names.push(name);
  return names.map((name) => [name, '', result[name]]);
}

/** Returns the first reason why a new result can't be saved, or undefined if it can. */
export function validationErrorOf(
  result: Resultado,
  isDuplicate: boolean,
): ValidationError | undefined {
  if (!result.Velmo_fld_resultado__c)
    return ['Resultado obligatorio', 'Debe seleccionar un resultado.'];
  if (isDuplicate) return ['Resultado duplicado', 'El resultado ya existe para esta visita.'];
  if (
    result.Velmo_fld_resultado__c === outletCaptured &&
    !result.Velmo_fld_respuestaDelResultado__c
  )
    return [
      'Respuesta obligatoria',
      "Debes seleccionar una respuesta para el resultado 'He captado el punto de venta'",
    ];
  return fieldsOf(result).find(({ name, missingError }) => missingError && isEmpty(result[name]))
    ?.missingError;
}
