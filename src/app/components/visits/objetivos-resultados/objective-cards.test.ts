import { Objetivo, Resultado } from '../../../models/objectives';
import { comprimido, objectiveCards } from './objective-cards';

it('Objective cards are sorted by label, or by code if the org has no label', () => {
  const codes = ['bar', '99', 'tap', 'bar', 'VEDRA'];
  const objectives = codes.map(
    (code, index) => new Objetivo({ Id: `${index}`, Velmo_fld_objetivo__c: code }),
  );
  const labels = ['tap', 'bar', 'VEDRA'].map((value) => ({ value, label: value, validFor: null }));
  const cards = objectiveCards(objectives, labels, ({ Id }) =>
    Id === '2' ? [new Resultado()] : [],
  );
  expect(cards.map(({ objetivo, label }) => objetivo.Id + label)).toEqual([
    '199',
    '4VEDRA',
    '0bar',
    '3bar',
    '2tap',
  ]);
  expect(cards.filter(({ hasResults }) => hasResults).map(({ label }) => label)).toEqual(['tap']);
});

it.each([
  ['', ''],
  ['Llamar antes al dueño', 'Llamar antes al dueño'],
  ['Llamar antes al dueño.', 'Llamar antes al du...'],
])('Objective card shortens the comment "%s" to "%s"', (comment, short) =>
  expect(comprimido(comment)).toBe(short),
);
