import { Resultado } from '../../../models/objectives';
import {
  correctedValuesOf,
  correctableFieldsOf,
  fieldsOf,
  validationErrorOf,
  valuesOf,
} from './result-rules';

const result = (objective: string, code: string, answer = '', values: Partial<Resultado> = {}) =>
  Object.assign(new Resultado(), values, {
    Velmo_fld_objetivos__c: objective,
    Velmo_fld_resultado__c: code,
    Velmo_fld_respuestaDelResultado__c: answer,
  });

const tiers = {
  Velmo_fld_FechaInicio__c: '2027-01-08',
  Velmo_fld_CajasTramo1__c: 0,
  Velmo_fld_RapelcajaTramo1__c: 1.25,
  Velmo_fld_FechaFinalizacion__c: '2027-04-08',
};
const terrace = {
  Velmo_fld_MarcaPLV__c: 'Vedra',
  Velmo_fld_NumJuegosTerrazas__c: 4,
  Velmo_fld_NumSombrillas__c: 0,
};

it.each([
  ['no type of result selected', result('58', ''), true, 'Debe seleccionar un resultado.'],
  ['duplicate result', result('58', '178'), true, 'El resultado ya existe para esta visita.'],
  [
    'point of sale won as a customer, without an answer',
    result('58', '178'),
    false,
    "Debes seleccionar una respuesta para el resultado 'He captado el punto de venta'",
  ],
  ['point of sale won as a customer, with an answer', result('58', '178', '110'), false, 'none'],
  ['optional weekly figures left empty', result('65', '200'), false, 'none'],
  [
    'discount tiers without a start date',
    result('67', '203'),
    false,
    'La fecha de inicio es obligatoria',
  ],
  [
    'first discount tier without boxes',
    result('67', '203', '', { ...tiers, Velmo_fld_CajasTramo1__c: null }),
    false,
    'El campo Total Cajas Tramo 1 es obligatorio',
  ],
  [
    'first discount tier without a discount',
    result('67', '203', '', { ...tiers, Velmo_fld_RapelcajaTramo1__c: null }),
    false,
    'El campo Rappel por Caja Tramo 1 es obligatorio',
  ],
  [
    'discount tiers without an end date',
    result('67', '203', '', { ...tiers, Velmo_fld_FechaFinalizacion__c: '' }),
    false,
    'La fecha de finalización es obligatoria',
  ],
  ['only the first discount tier, with 0 boxes', result('67', '203', '', tiers), false, 'none'],
  ['terrace material without a brand', result('76', '216', '99'), false, 'La Marca es obligatoria'],
  [
    'terrace material without terrace sets',
    result('76', '216', '99', { ...terrace, Velmo_fld_NumJuegosTerrazas__c: null }),
    false,
    'El campo de numero de terrazas es obligatorio.',
  ],
  [
    'terrace material without parasols',
    result('76', '216', '99', { ...terrace, Velmo_fld_NumSombrillas__c: null }),
    false,
    'El campo de numero de sombrillas es obligatorio.',
  ],
  ['complete terrace material', result('76', '216', '99', terrace), false, 'none'],
  ['answer that needs no terrace material', result('76', '216', '64'), false, 'none'],
])('Validation of a new result (%s) finds this error: $3', (_, newResult, isDuplicate, error) =>
  expect(validationErrorOf(newResult, isDuplicate)?.[1] ?? 'none').toBe(error),
);

it.each([
  ['the details of the discount tiers', result('67', '203', '', { ...tiers, ...terrace }), tiers],
  [
    'the details of the terrace material',
    result('76', '216', '102', { ...tiers, ...terrace }),
    terrace,
  ],
  [
    'no details of terrace material if the answer needs none',
    result('76', '216', '66', terrace),
    {},
  ],
  [
    'no details of discount tiers if the type of result has none',
    result('67', '182', '', tiers),
    {},
  ],
  ['null instead of empty texts', result('67', '203', '', { Velmo_fld_FechaInicio__c: '' }), {}],
])('New result sends %s, and null for all other fields', (_, newResult, expected) => {
  const values = valuesOf(newResult);
  expect(Object.keys(values)).toHaveLength(14);
  const filled = Object.entries(values).filter(([, value]) => value !== null);
  expect(Object.fromEntries(filled)).toEqual(expected);
});

it('Corrected result loses its details about terrace material, such as the brand, only if the new answer needs none', () => {
  const clearedValues = Object.keys(terrace).map((name) => [name, null]);
  const [before, after] = [result('76', '216', '98', terrace), result('76', '216', '66', terrace)];
  expect(correctedValuesOf(after, before)).toEqual(Object.fromEntries(clearedValues));
  for (const same of [before, after, result('59', '181', '', terrace)])
    expect(correctedValuesOf(same, same)).toEqual({});
  const boxes = result('65', '200');
  expect(Object.values(correctedValuesOf(boxes, boxes))).toEqual(Array(5).fill(null));
});

it('Dialog for correcting a result shows the dates first, and no details of terrace material', () => {
  const boxes = result('65', '200');
  expect(correctableFieldsOf(boxes).map(({ kind }) => kind)).toEqual([
    'day',
    'day',
    'number',
    'number',
    'number',
  ]);
  expect(fieldsOf(boxes).at(-1)!.kind).toBe('day');
  expect(correctableFieldsOf(result('76', '216', '98'))).toEqual([]);
});
