import { PoliticaComercialSF } from '../../../../models/policy';
import { withUnsaved } from './unsaved-lines';

/** A line "A1 6 5 x" is of product A, distributor 1, in state 6 and with a bonus of 5; its id follows, if it has one. */
function line(text: string): PoliticaComercialSF {
  const [[idProducto, idDistribuidor], estado, bonus, Id = null] = text.split(' ');
  return Object.assign(new PoliticaComercialSF(), {
    ...{ idProducto, idDistribuidor, estado, Id },
    bonificacion: Number(bonus),
  });
}
const write = ({ idProducto, idDistribuidor, estado, bonificacion, Id }: PoliticaComercialSF) =>
  [`${idProducto}${idDistribuidor}`, estado, bonificacion, Id ?? []].flat().join(' ');

it.each<
  [what: string, held: string[], own: string[], now: string[], shown: string[], sent?: string[]]
>([
  [
    'nothing has happened',
    ['A1 2 5 x', 'B1 1 3 y'],
    ['A1 6 7 x', 'B1 1 3 y', 'B1 6 4'],
    ['A1 2 5 x', 'B1 1 3 y'],
    ['A1 6 7 x', 'B1 1 3 y', 'B1 6 4'],
  ],
  [
    'others have added and deleted lines',
    ['A1 1 5 x', 'B1 6 3 y'],
    ['A1 4 5 x', 'B1 6 4 y'],
    ['C1 1 2 z', 'A1 1 5 x'],
    ['C1 1 2 z', 'A1 4 5 x'],
  ],
  // He may have gone on with it since.
  [
    'the org has made a new line without a word',
    ['A1 1 5 x'],
    ['A1 1 5 x', 'A1 6 7'],
    ['A1 1 5 x', 'A1 6 6 z'],
    ['A1 1 5 x', 'A1 6 7 z'],
    ['A1 6 6'],
  ],
  [
    'a colleague negotiates the same',
    ['A1 1 5 x'],
    ['A1 1 5 x', 'A1 6 7'],
    ['A1 1 5 x', 'A1 6 6 z'],
    ['A1 1 5 x', 'A1 6 6 z', 'A1 6 7'],
  ],
  [
    'the org has asked for the approval without a word',
    ['A1 1 5 x', 'B1 6 3 y'],
    ['A1 1 5 x', 'B1 6 4 y', 'A1 6 7'],
    ['A1 1 5 x', 'B1 3 4 y', 'A1 3 7 z'],
    ['A1 1 5 x', 'B1 3 4 y', 'A1 3 7 z'],
    ['A1 3 7'],
  ],
  [
    'he deletes a line that the org has made without a word, and adds it again',
    [],
    ['A1 4 7', 'A1 6 2'],
    ['A1 6 7 z'],
    ['A1 6 2 z'],
    ['A1 6 7'],
  ],
  [
    'he has deleted a line and added it again',
    ['A1 6 5 x'],
    ['A1 4 5 x', 'A1 6 2'],
    ['A1 6 5 x'],
    ['A1 4 5 x', 'A1 6 2'],
  ],
  ['others have agreed on the product', [], ['A1 6 7'], ['A1 1 5 z'], ['A1 1 5 z', 'A1 6 7']],
  ['a line was approved in the meantime', ['A1 6 5 x'], ['A1 6 7 x'], ['A1 1 5 x'], ['A1 1 5 x']],
])('what the user has changed stays where %s', (_, before, own, now, shown, sent) => {
  const held = before.map(line);
  const lines = own.map((text) => held[before.indexOf(text)] ?? line(text));
  const unsaved = { held, lines, sent: sent?.map(line) };
  expect(withUnsaved(now.map(line), unsaved).lines.map(write)).toEqual(shown);
});

it('what the org has as well is not a change', () => {
  const held = [line('A1 2 5 x')];
  const now = [line('A1 6 7 x'), line('B1 6 3 z')];
  const lines = [line('A1 6 7 x'), line('B1 6 3')];
  const shown = withUnsaved(now, { held, lines, sent: lines });
  expect(shown.lines.map((one) => now.indexOf(one))).toEqual([0, 1]);
});

it.each([
  ['A1 6 7 x', 'A1 1 5 x', true],
  ['A1 6 7 x', 'A1 3 7 x', false],
  ['A1 6 7 x', 'A1 6 5 x', false],
  ['A1 6 7 x', 'B1 1 5 y', true],
  ['A1 4 5 x', 'A1 3 5 x', true],
  ['A1 4 5 x', 'B1 1 5 y', false],
])('where he has made %s and the org has %s, his change is overtaken: %s', (own, now, expected) => {
  const unsaved = { held: [line('A1 6 5 x')], lines: [line(own)] };
  expect(withUnsaved([line(now)], unsaved).isOvertaken).toBe(expected);
});

it('of a line that a colleague has changed too, only what the user has changed is his', () => {
  const held = [line('A1 6 5 x')];
  const own = { ...held[0], bonificacion: 7, unidadesBonificacion: '2' };
  const now = { ...held[0], volumenEstimado: 900, rappel: 2, bonificacion: 6 };
  expect(withUnsaved([now], { held, lines: [own] }).lines).toEqual([
    { ...now, bonificacion: 7, unidadesBonificacion: '2' },
  ]);
});
