import { barometerQuestions } from './barometer-questions';

it.each([
  ['in any order', ['Pregunta 2', 'Pregunta 4', 'Pregunta 1', 'Pregunta 3'], '2 0 3 1'],
  ['of which some are missing', ['Pregunta 3'], '  0 '],
  ['with a duplicate key, of which the last one counts', ['Pregunta 1', 'Pregunta 1'], '1   '],
  ['with unknown keys, which count as the fourth question', ['Pregunta 5', 'otra', ''], '   2'],
])('Barometer: accepts questions %s', (_, keys, expected) => {
  const rows = keys.map((key, at) => ({
    Velmo_fld_pregunta__c: key,
    Velmo_fld_valorPregunta__c: `${at}`,
  }));
  expect(barometerQuestions(rows).join(' ')).toBe(expected);
});
