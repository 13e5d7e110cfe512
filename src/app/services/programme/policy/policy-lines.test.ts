import { PoliticaComercialSF } from '../../../models/policy';
import {
  counterpartOf,
  lineOf,
  linesToRequest,
  linesToSave,
  negotiatedLineOf,
  offersOn,
  rowsOf,
  duplicatesOf,
  withAdded,
  withDeleted,
  withDistributor,
  withOffer,
} from './policy-lines';

/**
 * Creates a policy line from a short text. "A1 6 x" means product A, distributor 1, state 6 and ID "x". The
 * states are those of `PolicyState`, such as 6 for a new line. The ID can be left out, and "-" means that the
 * line has no state. The products have no product code, as some in the org.
 */
function line(text: string, otherFields: Partial<PoliticaComercialSF> = {}): PoliticaComercialSF {
  const [[product, distributor], estado, Id = null] = text.split(' ');
  return Object.assign(new PoliticaComercialSF(), {
    idProducto: product,
    idDistribuidor: distributor,
    estado: estado === '-' ? null : estado,
    Id,
    ...otherFields,
  });
}
const lines = (...texts: string[]) => texts.map((text) => line(text));
const toText = ({ idProducto, idDistribuidor, estado, Id }: PoliticaComercialSF) =>
  `${idProducto}${idDistribuidor} ${estado ?? '-'}${Id ? ` ${Id}` : ''}`;

it.each([
  [
    ['A1 1 x', 'A1 3 y', 'A2 3'],
    ['A1 1 x', 'A2 3'],
  ],
  // A deleted line (state 4) is hidden, so the next line for the same product appears.
  [['A1 4 x', 'A1 1 y'], ['A1 1 y']],
  [['A1 4', 'A1 6'], ['A1 6']],
  [['A1 4'], []],
])(
  'The policy table shows one line for each product of each distributor: of the lines %j, it shows %j',
  (texts, expected) => expect(rowsOf(lines(...texts)).map(toText)).toEqual(expected),
);

it.each([
  [['A1 1 x'], 'A1 1 x'],
  [['A1 1 x', 'A1 2 y', 'A1 6'], 'A1 6'],
  [['A1 1 x', 'A2 6', 'B1 6'], 'A1 1 x'],
  [['A1 1 x', 'A1 4 y'], 'A1 1 x'],
  [['A1 1 x', 'A1 6 y', 'A1 4'], 'A1 6 y'],
])(
  'Of the policy lines %j, the one under negotiation for the product of the first line is %s',
  (all, negotiated) => {
    const policyLines = lines(...all);
    expect(toText(negotiatedLineOf(policyLines, policyLines[0]))).toBe(negotiated);
  },
);

it.each([
  [['A1 1 x', 'A2 6', 'A1 4 y'], []],
  [['A1 1 x', 'A1 2 y'], ['A1 2 y']],
  [['A1 1 x', 'A1 2 y', 'A1 6'], ['A1 6']],
  // Line "y" is the offer of a colleague who negotiates the same product.
  [
    ['A1 1 x', 'A1 3 y', 'A1 6'],
    ['A1 3 y', 'A1 6'],
  ],
  [['A1 6 x', 'A1 6'], ['A1 6']],
  [['A1 6 x'], []],
])(
  'Of the policy lines %j, the open offers for the product of the first line are %j',
  (all, offers) => {
    const policyLines = lines(...all);
    expect(offersOn(policyLines, policyLines[0]).map(toText)).toEqual(offers);
  },
);

it.each([
  [['A1 1 x', 'A1 2 y'], 'A1 2 y', 'A1 2 y'],
  [['A1 1 x', 'A2 1 y', 'B1 6'], 'A1 6', 'A1 1 x'],
  [['A1 1 x', 'A2 1 y', 'B1 6'], 'A3 6', 'A2 1 y'],
  // No policy line has the ID "z", so the offer is compared with the line for the same product.
  [['A1 1 x', 'B1 6'], 'A1 6 z', 'A1 1 x'],
  // Neither the offer nor the first line has an ID, but this doesn't make them the same line.
  [['B1 6', 'B1 1 x'], 'A1 6', undefined],
])('Among the policy lines %j, the offer %s is compared with %s', (all, offer, counterpart) => {
  const matchingLine = counterpartOf(lines(...all), line(offer));
  expect(matchingLine && toText(matchingLine)).toBe(counterpart);
});

it.each([
  ['2', '6'],
  ['-', '6'],
  ['5', '5'],
  ['6', '6'],
  ['8', '8'],
])(
  'An offer replaces a policy line that is not approved. If the line had the state "%s", the offer gets the state "%s" (-: none, 2: rejected, 5: in progress, 6: new)',
  (before, after) => {
    const [approved, negotiated, next] = lines('A1 1 x', `A1 ${before} y`, 'B1 1 z');
    const offer = { ...negotiated, rappel: 2 };
    expect(withOffer([approved, negotiated, next], negotiated, offer)).toEqual([
      approved,
      { ...negotiated, rappel: 2, rappelEuroLitro: 2, estado: after },
      next,
    ]);
  },
);

it('If the policy line for a product is approved, an offer for this product is added as a second line, which only has the amounts that the user has entered', () => {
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

it('In an offer, unchanged discounts keep their amounts in percent and in euros, while changed discounts only have the amount that the user has entered', () => {
  const previousLine = line('A1 6 x', {
    ...{ bonificacion: 4, bonificacionPorcentaje: 4, bonificacionEuroLitro: 0.1 },
    ...{ rappel: 2, rappelPorcentaje: 2, rappelEuroLitro: 0.05 },
    ...{ unidadesBonificacion: '2', unidadesRappel: '2' },
  });
  // The rappel (periodic rebate) is the same as before, but the user has entered it in euros per litre
  // instead of percent.
  const offer = { ...previousLine, bonificacion: 6, rappel: 0.05, unidadesRappel: '1' };
  expect(withOffer([previousLine], previousLine, offer)).toEqual([
    { ...offer, bonificacionPorcentaje: 6, bonificacionEuroLitro: 0 },
  ]);
});

describe('Policy line that was deleted and is added again before saving', () => {
  const textsAfterAdding = (lines: PoliticaComercialSF[], orgLines = lines) =>
    withAdded(lines, line('A1 6'), orgLines).map(toText);

  it.each([
    [['A1 1 x', 'B1 1 y'], 0, ['A1 1 x', 'B1 1 y']],
    // The deleted line had another distributor, so it is not restored.
    [['A2 1 x'], 0, ['A2 4 x', 'A1 6']],
    [['A1 2 x'], 0, ['A1 2 x']],
    [['A1 6', 'B1 1 y'], 0, ['A1 6', 'B1 1 y']],
  ])(
    'is restored only if it has the same product and distributor: %j',
    (texts, index, expected) => {
      const orgLines = lines(...texts);
      expect(textsAfterAdding(withDeleted(orgLines, orgLines[index]), orgLines)).toEqual(expected);
    },
  );

  it('is restored with its approved values, while a deleted offer for the same product stays deleted', () => {
    const orgLines = lines('A1 1 x', 'A1 6 y');
    const deletedLines = orgLines.reduce(withDeleted, orgLines);
    expect(withAdded(deletedLines, line('A1 6'), orgLines)[0]).toBe(orgLines[0]);
    expect(textsAfterAdding(deletedLines, orgLines)).toEqual(['A1 1 x', 'A1 4 y']);
  });
});

it.each([
  [
    ['A1 6', 'A2 1 y'],
    ['A2 6', 'A2 1 y'],
  ],
  // Distributor 2 already has a line under negotiation for the same product, so nothing changes.
  [
    ['A1 6', 'A2 1 y', 'A2 3 z'],
    ['A1 6', 'A2 1 y', 'A2 3 z'],
  ],
  [
    ['A1 6', 'A2 4 y'],
    ['A2 6', 'A2 4 y'],
  ],
  // The moved line gets a state, because a line without a state would not be sent to the org.
  [['A1 - x'], ['A2 6 x']],
])(
  'The policy lines %j become %j after the first one is moved to distributor 2',
  (before, after) => {
    const policyLines = lines(...before);
    expect(withDistributor(policyLines, policyLines[0], '2').map(toText)).toEqual(after);
  },
);

it('Equal policy lines in the org count as duplicates only if the user has sent a line with the same content', () => {
  const createdLines = lines('A1 6 x', 'A1 6 y', 'A1 3 z', 'B1 3 v', 'B1 3 w', 'C1 6 s', 'C1 6 t');
  const sentLines = [...lines('A1 6', 'B1 3'), line('C1 6', { rappel: 2 })];
  expect(duplicatesOf(sentLines, createdLines).map(toText)).toEqual(['A1 6 y', 'B1 3 w']);
});

it("A policy line ignores unknown fields in the org's response, and uses default values for missing ones", () => {
  const orgLine = { ...line('A1 1 x'), nombreDistribuidor: 'Norte', CreateDate: '2026', other: 1 };
  expect(lineOf({ ...orgLine, condicionado: true })).toEqual(
    line('A1 1 x', { nombreDistribuidor: 'Norte', condicionado: true }),
  );
  expect(lineOf({ Id: 'x', condicionado: null as never })).toEqual(
    Object.assign(new PoliticaComercialSF(), { Id: 'x' }),
  );
});

it('A save only sends policy lines that the user can negotiate or has deleted, and a request for approval also changes new lines to the state "pending"', () => {
  const allLines = lines('A1 1', 'B1 2', 'C1 3', 'D1 4 x', 'E1 5', 'F1 6', 'G1 7', 'H1 -', 'I1 4');
  expect(linesToSave(allLines).map(toText)).toEqual(['B1 2', 'D1 4 x', 'F1 6']);
  expect(linesToRequest(allLines).map(toText)).toEqual(['B1 2', 'D1 4 x', 'F1 3']);
  expect(toText(allLines[5])).toBe('F1 6');
});
