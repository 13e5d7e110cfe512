import { PoliticaComercialSF } from '../../../../models/policy';
import { mergeUnsavedLines } from './unsaved-lines';

/**
 * Creates a policy line from a text: "A1 6 5 x" has product A, distributor 1, state 6 (`PolicyState`), a
 * bonus of 5 and the ID x. New lines have no ID.
 */
function line(text: string): PoliticaComercialSF {
  const [[idProducto, idDistribuidor], estado, bonus, Id = null] = text.split(' ');
  return Object.assign(new PoliticaComercialSF(), {
    ...{ idProducto, idDistribuidor, estado, Id },
    bonificacion: Number(bonus),
  });
}
const formatLine = ({
  idProducto,
  idDistribuidor,
  estado,
  bonificacion,
  Id,
}: PoliticaComercialSF) =>
  [`${idProducto}${idDistribuidor}`, estado, bonificacion, Id ?? []].flat().join(' ');

it.each<
  [what: string, held: string[], own: string[], now: string[], shown: string[], sent?: string[]]
>([
  [
    'nobody else has changed the policy',
    ['A1 2 5 x', 'B1 1 3 y'],
    ['A1 6 7 x', 'B1 1 3 y', 'B1 6 4'],
    ['A1 2 5 x', 'B1 1 3 y'],
    ['A1 6 7 x', 'B1 1 3 y', 'B1 6 4'],
  ],
  [
    'colleagues have added and deleted lines',
    ['A1 1 5 x', 'B1 6 3 y'],
    ['A1 4 5 x', 'B1 6 4 y'],
    ['C1 1 2 z', 'A1 1 5 x'],
    ['C1 1 2 z', 'A1 4 5 x'],
  ],
  // The user had sent a bonus of 6, and has changed it to 7 after the response was lost.
  [
    'the org has created a new line, but the response was lost',
    ['A1 1 5 x'],
    ['A1 1 5 x', 'A1 6 7'],
    ['A1 1 5 x', 'A1 6 6 z'],
    ['A1 1 5 x', 'A1 6 7 z'],
    ['A1 6 6'],
  ],
  [
    'a colleague has made an offer on the same product',
    ['A1 1 5 x'],
    ['A1 1 5 x', 'A1 6 7'],
    ['A1 1 5 x', 'A1 6 6 z'],
    ['A1 1 5 x', 'A1 6 6 z', 'A1 6 7'],
  ],
  [
    'the org has accepted an approval request, but the response was lost',
    ['A1 1 5 x', 'B1 6 3 y'],
    ['A1 1 5 x', 'B1 6 4 y', 'A1 6 7'],
    ['A1 1 5 x', 'B1 3 4 y', 'A1 3 7 z'],
    ['A1 1 5 x', 'B1 3 4 y', 'A1 3 7 z'],
    ['A1 3 7'],
  ],
  [
    'the user has deleted a new line after a lost response and added it again',
    [],
    ['A1 4 7', 'A1 6 2'],
    ['A1 6 7 z'],
    ['A1 6 2 z'],
    ['A1 6 7'],
  ],
  [
    'the user has deleted a line and added it again',
    ['A1 6 5 x'],
    ['A1 4 5 x', 'A1 6 2'],
    ['A1 6 5 x'],
    ['A1 4 5 x', 'A1 6 2'],
  ],
  [
    'a colleague has agreed on a discount for the same product',
    [],
    ['A1 6 7'],
    ['A1 1 5 z'],
    ['A1 1 5 z', 'A1 6 7'],
  ],
  [
    'a line was approved after the user had changed it',
    ['A1 6 5 x'],
    ['A1 6 7 x'],
    ['A1 1 5 x'],
    ['A1 1 5 x'],
  ],
])(
  "Commercial policy: combines the org's lines with the user's unsaved changes if %s",
  (_, originalTexts, userTexts, orgTexts, expectedTexts, sentTexts) => {
    const originalLines = originalTexts.map(line);
    const lines = userTexts.map((text) => originalLines[originalTexts.indexOf(text)] ?? line(text));
    const unsaved = { originalLines, lines, sentLines: sentTexts?.map(line) };
    expect(mergeUnsavedLines(orgTexts.map(line), unsaved).lines.map(formatLine)).toEqual(
      expectedTexts,
    );
  },
);

it('Commercial policy: a change no longer counts as unsaved once the org has it', () => {
  const originalLines = [line('A1 2 5 x')];
  const orgLines = [line('A1 6 7 x'), line('B1 6 3 z')];
  const lines = [line('A1 6 7 x'), line('B1 6 3')];
  const merged = mergeUnsavedLines(orgLines, { originalLines, lines, sentLines: lines });
  expect(merged.lines.map((mergedLine) => orgLines.indexOf(mergedLine))).toEqual([0, 1]);
});

it.each([
  ['A1 6 7 x', 'A1 1 5 x', true],
  ['A1 6 7 x', 'A1 3 7 x', false],
  ['A1 6 7 x', 'A1 6 5 x', false],
  ['A1 6 7 x', 'B1 1 5 y', true],
  ['A1 4 5 x', 'A1 3 5 x', true],
  ['A1 4 5 x', 'B1 1 5 y', false],
])(
  'Commercial policy: the unsaved line "%s" conflicts with the line "%s" that the org has: %s',
  (userText, orgText, expected) => {
    const unsaved = { originalLines: [line('A1 6 5 x')], lines: [line(userText)] };
    expect(mergeUnsavedLines([line(orgText)], unsaved).hasConflict).toBe(expected);
  },
);

it.each(['6', '4'])(
  'Commercial policy: a line without a state in the org can be changed to the state %s',
  (estado) => {
    const orgLine = { ...line('A1 6 5 x'), estado: null as never };
    const lines = [{ ...orgLine, estado }];
    expect(mergeUnsavedLines([{ ...orgLine }], { originalLines: [orgLine], lines })).toEqual({
      lines,
      hasConflict: false,
    });
  },
);

it('Commercial policy: if a colleague has changed the same line, only the fields that the user has changed are overwritten', () => {
  const originalLines = [line('A1 6 5 x')];
  const userLine = { ...originalLines[0], bonificacion: 7, unidadesBonificacion: '2' };
  const orgLine = { ...originalLines[0], volumenEstimado: 900, rappel: 2, bonificacion: 6 };
  expect(mergeUnsavedLines([orgLine], { originalLines, lines: [userLine] }).lines).toEqual([
    { ...orgLine, bonificacion: 7, unidadesBonificacion: '2' },
  ]);
});
