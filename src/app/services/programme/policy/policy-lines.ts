import { PolicyStart, PoliticaComercialSF } from '../../../models/policy';
import { amountsOf, fieldsOf, unitFields } from './discounts';

type Line = PoliticaComercialSF;

/** What has become of a line. */
export const PolicyState = {
  Approved: '1',
  Rejected: '2',
  Pending: '3',
  Deleted: '4',
  /** Set by the org alone. */
  InProgress: '5',
  New: '6',
  Obsolete: '7',
} as const;

export const isDeleted = ({ estado }: Line) => estado === PolicyState.Deleted;

/** A line as the org gives it. What it does not give starts as in a new line. */
export function lineOf(given: Partial<Line>): Line {
  const line = new PoliticaComercialSF();
  const names = [...Object.keys(line), 'nombreDistribuidor'];
  const known = Object.entries(given).filter(([name]) => names.includes(name));
  return Object.assign(line, Object.fromEntries(known), {
    condicionado: !!given.condicionado,
    CreateDate: null,
  });
}

/** What is negotiated in a line; the org works out the rest. */
const offered = [
  ...['idProducto', 'idDistribuidor', 'volumenEstimado', 'condicionado'],
  ...['bonificacion', 'unidadesBonificacion', 'mesInicioBonificacion'],
  ...['rappel', 'unidadesRappel', 'mesInicioRappel', 'periodoRappel'],
] as const satisfies (keyof Line)[];

/** Where nothing is offered, the unit says nothing. */
const isSameIn = (line: Line, other: Line) => (name: keyof Line) => {
  const discount = (['bonificacion', 'rappel'] as const).find((one) => unitFields[one] === name);
  const [value, otherValue] = [line, other].map((one) =>
    discount && !one[discount] ? '' : String(one[name] || ''),
  );
  return value === otherValue;
};

export const isSameOffer = (line: Line, other: Line) => offered.every(isSameIn(line, other));

/** What the user has changed in a line since the org gave it. */
export function changesIn(line: Line, before: Line): Partial<Line> {
  const isSame = isSameIn(line, before);
  const isChanged = (name: keyof Line) => !isSame(name);
  const discounts = [fieldsOf('bonificacion'), fieldsOf('rappel')].filter((fields) =>
    fields.some(isChanged),
  );
  const names = [...(Object.keys(line) as (keyof Line)[]).filter(isChanged), ...discounts.flat()];
  return Object.fromEntries(names.map((name) => [name, line[name]])) as Partial<Line>;
}

export const isSameLine = (line: Line, other: Line) =>
  line.estado === other.estado && isSameOffer(line, other);

/** Whether the org has a line as it was to be sent. */
export const isIn = (held: Line[], line: Line): boolean =>
  isDeleted(line)
    ? !held.some(({ Id }) => Id === line.Id)
    : held.some((one) => isSameLine(one, line));

/** Of the lines that have come since these new ones were sent, those that repeat one of them. */
export const twinsOf = (sent: Line[], made: Line[]): Line[] =>
  made.filter(
    (line) =>
      sent.some((one) => isSameLine(one, line)) &&
      made.find((other) => isSameLine(other, line)) !== line,
  );

/** For each product of a distributor its first line. The others are about to replace it. */
export function rowsOf(lines: Line[]): Line[] {
  const rows = new Map<string, Line>();
  for (const line of lines.filter((one) => !isDeleted(one))) {
    const key = `${line.idProducto} ${line.idDistribuidor}`;
    if (!rows.has(key)) rows.set(key, line);
  }
  return [...rows.values()];
}

const isOfRow = (row: Line) => (line: Line) =>
  line.codigoProducto === row.codigoProducto && line.idDistribuidor === row.idDistribuidor;

/** What is being negotiated in place of a row: its latest line that is not approved. Else the row itself. */
export const negotiatedOf = (lines: Line[], row: Line): Line =>
  lines
    .filter(isOfRow(row))
    .findLast((line) => line.estado !== PolicyState.Approved && !isDeleted(line)) ?? row;

/** The same with what others negotiate there: two users may have made a line each. */
export function offersOn(lines: Line[], row: Line): Line[] {
  const latest = negotiatedOf(lines, row);
  const open: string[] = [PolicyState.New, PolicyState.Pending];
  return lines
    .filter(isOfRow(row))
    .filter((line) => line !== row && (line === latest || open.includes(line.estado)));
}

/** The line that an offer is compared with: itself as it was, else what the point of sale has of the product. */
export const counterpartOf = (lines: Line[], offer: Line): Line | undefined =>
  (offer.Id ? lines.findLast(({ Id }) => Id === offer.Id) : undefined) ??
  lines.findLast(
    ({ idProducto, idDistribuidor }) =>
      idProducto === offer.idProducto && idDistribuidor === offer.idDistribuidor,
  ) ??
  lines.findLast(({ idProducto }) => idProducto === offer.idProducto);

/** The lines once the user has changed one of them. An approved one stays, and gets a new one beside it. */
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
 * The lines with a new one or, where the same was deleted and that is not saved yet, with that one as it was: of two,
 * the one that is agreed. `held` is what the org has.
 */
export function withAdded(lines: Line[], added: Line, held: Line[]): Line[] {
  const heldOf = ({ Id }: Line) => held.find((line) => Id && line.Id === Id);
  const deleted = lines.filter(
    (line) =>
      isDeleted(line) &&
      line.idProducto === added.idProducto &&
      line.idDistribuidor === added.idDistribuidor,
  );
  const line =
    deleted.find((one) => heldOf(one)?.estado === PolicyState.Approved) ?? deleted.at(-1);
  if (!line) return [...lines, added];
  const before = heldOf(line);
  const restored =
    before && isSameOffer(before, line) ? before : { ...line, estado: PolicyState.New };
  return lines.map((one) => (one === line ? restored : one));
}

/** In these states a line is settled, or with somebody else. */
const closed: (string | null)[] = [
  PolicyState.Approved,
  PolicyState.Pending,
  PolicyState.InProgress,
  PolicyState.Obsolete,
];

/** What is agreed or asked for stays with its distributor. */
export const mayChangeDistributor = ({ estado }: Line) => !closed.includes(estado);

/**
 * Gives a row that is still being negotiated to another distributor. Where that one has such a line already, nothing
 * changes: one of the two would be out of sight, and be sent.
 */
export function withDistributor(lines: Line[], row: Line, distributor: string): Line[] {
  const isTaken = lines.some(
    (line) =>
      line.idProducto === row.idProducto &&
      line.idDistribuidor === distributor &&
      line.estado !== PolicyState.Approved &&
      !isDeleted(line),
  );
  if (isTaken) return lines;
  const changed = {
    ...row,
    ...{ idDistribuidor: distributor, nombreDistribuidor: distributor },
    estado: row.estado || PolicyState.New,
  };
  return lines.map((line) => (line === row ? changed : line));
}

/** What is saved: all that is under negotiation, and what was deleted. Of a new line that was, the org never hears. */
export const linesToSave = (lines: Line[]) =>
  lines.filter(
    (line) => line.estado && !closed.includes(line.estado) && (line.Id || !isDeleted(line)),
  );

/** The same as copies, in which new lines wait for the approval. */
export const linesToRequest = (lines: Line[]): Line[] =>
  linesToSave(lines).map((line) =>
    line.estado === PolicyState.New ? { ...line, estado: PolicyState.Pending } : line,
  );
