import { PolicyStart, PoliticaComercialSF } from '../../../models/policy';
import { amountsOf, fieldsOf, unitFields } from './discounts';

type Line = PoliticaComercialSF;

/** States of a policy line. */
export const PolicyState = {
  Approved: '1',
  Rejected: '2',
  Pending: '3',
  Deleted: '4',
  /** State that only the org sets. */
  InProgress: '5',
  New: '6',
  Obsolete: '7',
} as const;

export const isDeleted = ({ estado }: Line) => estado === PolicyState.Deleted;

/** Creates a policy line from the org's data. Missing fields have the defaults of a new line. */
export function lineOf(orgLine: Partial<Line>): Line {
  const line = new PoliticaComercialSF();
  const names = [...Object.keys(line), 'nombreDistribuidor'];
  const knownEntries = Object.entries(orgLine).filter(([name]) => names.includes(name));
  return Object.assign(line, Object.fromEntries(knownEntries), {
    condicionado: !!orgLine.condicionado,
    CreateDate: null,
  });
}

/** Fields of a line that are negotiated. The org calculates the others. */
const negotiatedFields = [
  ...['idProducto', 'idDistribuidor', 'volumenEstimado', 'condicionado'],
  ...['bonificacion', 'unidadesBonificacion', 'mesInicioBonificacion'],
  ...['rappel', 'unidadesRappel', 'mesInicioRappel', 'periodoRappel'],
] as const satisfies (keyof Line)[];

/** Returns a function that compares a field of two lines. Ignores the unit if no discount is offered. */
const hasSameField = (line: Line, other: Line) => (name: keyof Line) => {
  const discount = (['bonificacion', 'rappel'] as const).find(
    (candidate) => unitFields[candidate] === name,
  );
  const [value, otherValue] = [line, other].map((one) =>
    discount && !one[discount] ? '' : String(one[name] || ''),
  );
  return value === otherValue;
};

export const isSameOffer = (line: Line, other: Line) =>
  negotiatedFields.every(hasSameField(line, other));

/** Returns the fields that the user has changed since the line was read from the org. */
export function changesIn(line: Line, previousLine: Line): Partial<Line> {
  const isSame = hasSameField(line, previousLine);
  const isChanged = (name: keyof Line) => !isSame(name);
  const discountFields = [fieldsOf('bonificacion'), fieldsOf('rappel')].filter((fields) =>
    fields.some(isChanged),
  );
  const names = [
    ...(Object.keys(line) as (keyof Line)[]).filter(isChanged),
    ...discountFields.flat(),
  ];
  return Object.fromEntries(names.map((name) => [name, line[name]])) as Partial<Line>;
}

export const isSameLine = (line: Line, other: Line) =>
  line.estado === other.estado && isSameOffer(line, other);

/** Whether the org's lines contain this one as it was sent. A deleted line must be missing there. */
export const isSavedIn = (orgLines: Line[], line: Line): boolean =>
  isDeleted(line)
    ? !orgLines.some(({ Id }) => Id === line.Id)
    : orgLines.some((orgLine) => isSameLine(orgLine, line));

/** Returns the duplicates among lines that the org created after these new ones were sent. */
export const duplicatesOf = (sentLines: Line[], createdLines: Line[]): Line[] =>
  createdLines.filter(
    (line) =>
      sentLines.some((sentLine) => isSameLine(sentLine, line)) &&
      createdLines.find((other) => isSameLine(other, line)) !== line,
  );

/** Returns the first line for each product of a distributor. Any others are offers that would replace it. */
export function rowsOf(lines: Line[]): Line[] {
  const rows = new Map<string, Line>();
  for (const line of lines.filter((candidate) => !isDeleted(candidate))) {
    const key = `${line.idProducto} ${line.idDistribuidor}`;
    if (!rows.has(key)) rows.set(key, line);
  }
  return [...rows.values()];
}

const isOfRow = (row: Line) => (line: Line) =>
  line.codigoProducto === row.codigoProducto && line.idDistribuidor === row.idDistribuidor;

/** Returns the line that is being negotiated for a row: the latest unapproved one, or the row itself. */
export const negotiatedLineOf = (lines: Line[], row: Line): Line =>
  lines
    .filter(isOfRow(row))
    .findLast((line) => line.estado !== PolicyState.Approved && !isDeleted(line)) ?? row;

/** Returns all open offers on a row, including those of colleagues. Two users may have created one each. */
export function offersOn(lines: Line[], row: Line): Line[] {
  const negotiatedLine = negotiatedLineOf(lines, row);
  const openStates: string[] = [PolicyState.New, PolicyState.Pending];
  return lines
    .filter(isOfRow(row))
    .filter(
      (line) => line !== row && (line === negotiatedLine || openStates.includes(line.estado)),
    );
}

/**
 * Returns the line that an offer is compared with: its own previous version, or else the line that the point
 * of sale has for the product.
 */
export const counterpartOf = (lines: Line[], offer: Line): Line | undefined =>
  (offer.Id ? lines.findLast(({ Id }) => Id === offer.Id) : undefined) ??
  lines.findLast(
    ({ idProducto, idDistribuidor }) =>
      idProducto === offer.idProducto && idDistribuidor === offer.idDistribuidor,
  ) ??
  lines.findLast(({ idProducto }) => idProducto === offer.idProducto);

/** Returns the lines with the user's offer, which replaces a line or is added next to an approved one. */
export function withOffer(lines: Line[], line: Line, offer: Line): Line[] {
  const { periodoRappel, mesInicioRappel, mesInicioBonificacion } = offer;
  const months = { periodoRappel, mesInicioRappel, mesInicioBonificacion };
  const amounts = {
    ...amountsOf(offer, 'bonificacion', line),
    ...amountsOf(offer, 'rappel', line),
  };
  if (line.estado === PolicyState.Approved)
    return [...lines, Object.assign(offer, new PolicyStart(), months, amounts)];
  if (!offer.estado || offer.estado === PolicyState.Rejected) offer.estado = PolicyState.New;
  return lines.map((one) => (one === line ? Object.assign(offer, amounts) : one));
}

export const withDeleted = (lines: Line[], line: Line): Line[] =>
  lines.map((one) => (one === line ? { ...one, estado: PolicyState.Deleted } : one));

/**
 * Returns the lines with an added one. If the user has deleted the same line without saving, that line is
 * restored instead, preferably an approved one. `orgLines` contains the lines of the org.
 */
export function withAdded(lines: Line[], newLine: Line, orgLines: Line[]): Line[] {
  const orgLineOf = ({ Id }: Line) => orgLines.find((line) => Id && line.Id === Id);
  const deletedLines = lines.filter(
    (line) =>
      isDeleted(line) &&
      line.idProducto === newLine.idProducto &&
      line.idDistribuidor === newLine.idDistribuidor,
  );
  const line =
    deletedLines.find((deletedLine) => orgLineOf(deletedLine)?.estado === PolicyState.Approved) ??
    deletedLines.at(-1);
  if (!line) return [...lines, newLine];
  const orgLine = orgLineOf(line);
  const restoredLine =
    orgLine && isSameOffer(orgLine, line) ? orgLine : { ...line, estado: PolicyState.New };
  return lines.map((one) => (one === line ? restoredLine : one));
}

/** States in which the user can't change a line, because it's settled or somebody else has to act. */
const readOnlyStates: (string | null)[] = [
  PolicyState.Approved,
  PolicyState.Pending,
  PolicyState.InProgress,
  PolicyState.Obsolete,
];

/** Whether the line can be moved to another distributor. Approved and requested lines can't. */
export const mayChangeDistributor = ({ estado }: Line) => !readOnlyStates.includes(estado);

/**
 * Returns the lines after a row under negotiation was moved to another distributor. If that distributor
 * already has an open line for the product, nothing changes, because one of the two lines would be hidden,
 * but still be sent to the org.
 */
export function withDistributor(lines: Line[], row: Line, distributor: string): Line[] {
  const hasOpenLine = lines.some(
    (line) =>
      line.idProducto === row.idProducto &&
      line.idDistribuidor === distributor &&
      line.estado !== PolicyState.Approved &&
      !isDeleted(line),
  );
  if (hasOpenLine) return lines;
  const movedRow = {
    ...row,
    ...{ idDistribuidor: distributor, nombreDistribuidor: distributor },
    estado: row.estado || PolicyState.New,
  };
  return lines.map((line) => (line === row ? movedRow : line));
}

/** Returns the lines to save: those under negotiation, and deleted ones that the org has. */
export const linesToSave = (lines: Line[]) =>
  lines.filter(
    (line) => line.estado && !readOnlyStates.includes(line.estado) && (line.Id || !isDeleted(line)),
  );

/** Returns the lines to save. New lines are replaced by copies that are pending approval. */
export const linesToRequest = (lines: Line[]): Line[] =>
  linesToSave(lines).map((line) =>
    line.estado === PolicyState.New ? { ...line, estado: PolicyState.Pending } : line,
  );
