import { barometerQuestions } from './barometer-questions';

it.each([
  ['in any order', ['Pregunta 2', 'Pregunta 4', 'Pregunta 1', 'Pregunta 3'], '2 0 3 1'],
  ['of which some are missing', ['Pregunta 3'], '  0 '],
  ['of which two are alike', ['Pregunta 1', 'Pregunta 1'], '1   '],
  ['with other keys, which are the last question', ['Pregunta 5', 'otra', ''], '   2'],
])('the barometer takes questions %s', (_, keys, expected) => {
  const rows = keys.map((key, at) => ({
    Velmo_fld_pregunta__c: key,
    Velmo_fld_valorPregunta__c: `${at}`,
  }));
  expect(barometerQuestions(rows).join(' ')).toBe(expected);
});
