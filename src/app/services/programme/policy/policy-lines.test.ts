import { PoliticaComercialSF } from '../../../models/policy';
import {
  counterpartOf,
  lineOf,
  linesToRequest,
  linesToSave,
  negotiatedOf,
  offersOn,
  rowsOf,
  twinsOf,
  withAdded,
  withDeleted,
  withDistributor,
  withOffer,
} from './policy-lines';

/** A line "A1 6" is of product A, distributor 1 and in state 6; its id follows, if it has one. */
function line(text: string, more: Partial<PoliticaComercialSF> = {}): PoliticaComercialSF {
  const [[product, distributor], estado, Id = null] = text.split(' ');
  return Object.assign(new PoliticaComercialSF(), {
    idProducto: product,
    codigoProducto: product,
    idDistribuidor: distributor,
    estado: estado === '-' ? null : estado,
    Id,
    ...more,
  });
}
const lines = (...texts: string[]) => texts.map((text) => line(text));
const write = ({ idProducto, idDistribuidor, estado, Id }: PoliticaComercialSF) =>
  `${idProducto}${idDistribuidor} ${estado ?? '-'}${Id ? ` ${Id}` : ''}`;

it.each([
  [
    ['A1 1 x', 'A1 3 y', 'A2 3'],
    ['A1 1 x', 'A2 3'],
  ],
  // The line behind a deleted one comes to light, and what was deleted can be added again.
  [['A1 4 x', 'A1 1 y'], ['A1 1 y']],
  [['A1 4', 'A1 6'], ['A1 6']],
  [['A1 4'], []],
])('of %j, %j are shown', (all, shown) => expect(rowsOf(lines(...all)).map(write)).toEqual(shown));

it.each([
  [['A1 1 x'], 'A1 1 x'],
  [['A1 1 x', 'A1 2 y', 'A1 6'], 'A1 6'],
  [['A1 1 x', 'A2 6', 'B1 6'], 'A1 1 x'],
  [['A1 1 x', 'A1 4 y'], 'A1 1 x'],
  [['A1 1 x', 'A1 6 y', 'A1 4'], 'A1 6 y'],
])('of %j, the first is being negotiated as %s', (all, negotiated) => {
  const held = lines(...all);
  expect(write(negotiatedOf(held, held[0]))).toBe(negotiated);
});

it.each([
  [['A1 1 x', 'A2 6', 'A1 4 y'], []],
  [['A1 1 x', 'A1 2 y'], ['A1 2 y']],
  [['A1 1 x', 'A1 2 y', 'A1 6'], ['A1 6']],
  // A colleague negotiates it too.
  [
    ['A1 1 x', 'A1 3 y', 'A1 6'],
    ['A1 3 y', 'A1 6'],
  ],
  [['A1 6 x', 'A1 6'], ['A1 6']],
  [['A1 6 x'], []],
])('of %j, %j are shown below the first', (all, offers) => {
  const held = lines(...all);
  expect(offersOn(held, held[0]).map(write)).toEqual(offers);
});

it.each([
  [['A1 1 x', 'A1 2 y'], 'A1 2 y', 'A1 2 y'],
  [['A1 1 x', 'A2 1 y', 'B1 6'], 'A1 6', 'A1 1 x'],
  [['A1 1 x', 'A2 1 y', 'B1 6'], 'A3 6', 'A2 1 y'],
  // Those without an id are not the same line.
  [['A1 1 x', 'B1 6'], 'A1 6 z', 'A1 1 x'],
  [['B1 6', 'B1 1 x'], 'A1 6', undefined],
])('among %j, %s is compared with %s', (all, offer, counterpart) => {
  const found = counterpartOf(lines(...all), line(offer));
  expect(found && write(found)).toBe(counterpart);
});

it.each([
  ['2', '6'],
  ['-', '6'],
  ['5', '5'],
  ['6', '6'],
  ['8', '8'],
])('a line in state %s is replaced by the offer, in state %s', (before, after) => {
  const [approved, negotiated, next] = lines('A1 1 x', `A1 ${before} y`, 'B1 1 z');
  const offer = { ...negotiated, rappel: 2 };
  expect(withOffer([approved, negotiated, next], negotiated, offer)).toEqual([
    approved,
    { ...negotiated, rappel: 2, rappelEuroLitro: 2, estado: after },
    next,
  ]);
});

it('an approved line stays, and what was offered stands beside it in its own unit', () => {
  const approved = line('A1 1 x', {
    ...{ bonificacion: 4, bonificacionPorcentaje: 4, bonificacionEuroLitro: 0.1 },
    ...{ unidadesBonificacion: '2', unidadesRappel: '1', AAEEporcentaje: 1, volumenYtd: 7 },
    nombreAprobador: 'Irene',
  });
  const changes = {
    ...{ bonificacion: 6, rappel: 0.05, volumenEstimado: 500, condicionado: true },
    ...{ mesInicioBonificacion: '1', mesInicioRappel: '2', periodoRappel: '3' },
  };
  const [first, second] = withOffer([approved], approved, { ...approved, ...changes });
  expect(first).toBe(approved);
  expect(second).toEqual(
    line('A1 6', {
      ...changes,
      ...{ unidadesBonificacion: '2', unidadesRappel: '1' },
      ...{ bonificacionPorcentaje: 6, rappelEuroLitro: 0.05 },
    }),
  );
});

it('an offer keeps the amounts of what has not changed, and none of what has', () => {
  const before = line('A1 6 x', {
    ...{ bonificacion: 4, bonificacionPorcentaje: 4, bonificacionEuroLitro: 0.1 },
    ...{ rappel: 2, rappelPorcentaje: 2, rappelEuroLitro: 0.05 },
    ...{ unidadesBonificacion: '2', unidadesRappel: '2' },
  });
  // The rappel is only said in another unit.
  const offer = { ...before, bonificacion: 6, rappel: 0.05, unidadesRappel: '1' };
  expect(withOffer([before], before, offer)).toEqual([
    { ...offer, bonificacionPorcentaje: 6, bonificacionEuroLitro: 0 },
  ]);
});

describe('a line that was deleted and is added again before it is saved', () => {
  const added = (lines: PoliticaComercialSF[], held = lines) =>
    withAdded(lines, line('A1 6'), held).map(write);

  it.each([
    [['A1 1 x', 'B1 1 y'], 0, ['A1 1 x', 'B1 1 y']],
    // With another distributor it is another line.
    [['A2 1 x'], 0, ['A2 4 x', 'A1 6']],
    [['A1 2 x'], 0, ['A1 2 x']],
    [['A1 6', 'B1 1 y'], 0, ['A1 6', 'B1 1 y']],
  ])('of %j, the first, comes back: %j', (texts, at, shown) => {
    const held = lines(...texts);
    expect(added(withDeleted(held, held[at]), held)).toEqual(shown);
  });

  it('comes back as it was agreed, without what was negotiated in its place', () => {
    const held = lines('A1 1 x', 'A1 6 y');
    const deleted = held.reduce(withDeleted, held);
    expect(withAdded(deleted, line('A1 6'), held)[0]).toBe(held[0]);
    expect(added(deleted, held)).toEqual(['A1 1 x', 'A1 4 y']);
  });
});

it.each([
  [
    ['A1 6', 'A2 1 y'],
    ['A2 6', 'A2 1 y'],
  ],
  // The other distributor has such a line already.
  [
    ['A1 6', 'A2 1 y', 'A2 3 z'],
    ['A1 6', 'A2 1 y', 'A2 3 z'],
  ],
  [
    ['A1 6', 'A2 4 y'],
    ['A2 6', 'A2 4 y'],
  ],
  // Without a state it would not be sent.
  [['A1 - x'], ['A2 6 x']],
])('%j are %j once distributor 2 is to sell the first', (before, after) => {
  const held = lines(...before);
  expect(withDistributor(held, held[0], '2').map(write)).toEqual(after);
});

it('finds lines that were made twice, and leaves alone what others have made', () => {
  const made = lines('A1 6 x', 'A1 6 y', 'A1 3 z', 'B1 3 v', 'B1 3 w', 'C1 6 s', 'C1 6 t');
  const sent = [...lines('A1 6', 'B1 3'), line('C1 6', { rappel: 2 })];
  expect(twinsOf(sent, made).map(write)).toEqual(['A1 6 y', 'B1 3 w']);
});

it('takes from the org what a line has, and nothing else', () => {
  const given = { ...line('A1 1 x'), nombreDistribuidor: 'Norte', CreateDate: '2026', other: 1 };
  expect(lineOf({ ...given, condicionado: true })).toEqual(
    line('A1 1 x', { nombreDistribuidor: 'Norte', condicionado: true }),
  );
  expect(lineOf({ Id: 'x', condicionado: null as never })).toEqual(
    Object.assign(new PoliticaComercialSF(), { Id: 'x' }),
  );
});

it('saves what is negotiated or deleted, and asks for the approval of copies', () => {
  const all = lines('A1 1', 'B1 2', 'C1 3', 'D1 4 x', 'E1 5', 'F1 6', 'G1 7', 'H1 -', 'I1 4');
  expect(linesToSave(all).map(write)).toEqual(['B1 2', 'D1 4 x', 'F1 6']);
  expect(linesToRequest(all).map(write)).toEqual(['B1 2', 'D1 4 x', 'F1 3']);
  expect(write(all[5])).toBe('F1 6');
});
