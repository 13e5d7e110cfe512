import { barometerQuestions } from './barometer-questions';

it.each([
  [
    'sorts the questions by the numbers in their keys, such as "Pregunta 2"',
    ['Pregunta 2', 'Pregunta 4', 'Pregunta 1', 'Pregunta 3'],
    '2 0 3 1',
  ],
  ['returns an empty text for each missing question', ['Pregunta 3'], '  0 '],
  ['uses the second of two questions with the same key', ['Pregunta 1', 'Pregunta 1'], '1   '],
  ['uses questions with an unknown key as the fourth question', ['Pregunta 5', 'otra', ''], '   2'],
])('Questionnaire for the profile of a point of sale (barometer): %s', (_, keys, expected) => {
  const rows = keys.map((key, at) => ({
    Velmo_fld_pregunta__c: key,
    Velmo_fld_valorPregunta__c: `${at}`,
  }));
  expect(barometerQuestions(rows).join(' ')).toBe(expected);
});

it('Questionnaire for the profile of a point of sale (barometer): a question without text has an empty text', () => {
  const row = { Velmo_fld_pregunta__c: 'Pregunta 1', Velmo_fld_valorPregunta__c: null };
  expect(barometerQuestions([row])).toEqual(['', '', '', '']);
});
