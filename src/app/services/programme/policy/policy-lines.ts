import { PolicyStart, PoliticaComercialSF } from '../../../models/policy';
import { amountsOf, fieldsOf, unitFields } from './discounts';

type Line = PoliticaComercialSF;

/**
 * States of a line in a commercial policy. Each line contains the discounts on one product from one
 * distributor.
 */
export const PolicyState = {
  Approved: '1',
  Rejected: '2',
  Pending: '3',
  Deleted: '4',
  /** State of a policy line that only the org sets, never the application. */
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

/**
 * Fields of a policy line that users negotiate with the point of sale. The org calculates the other fields.
 */
const negotiatedFields = [
  ...['idProducto', 'idDistribuidor', 'volumenEstimado', 'condicionado'],
  ...['bonificacion', 'unidadesBonificacion', 'mesInicioBonificacion'],
  ...['rappel', 'unidadesRappel', 'mesInicioRappel', 'periodoRappel'],
] as const satisfies (keyof Line)[];

/**
 * Returns a function that tells whether two policy lines have the same value in a field. A missing discount
 * has no unit: 0 percent equals 0 euros.
 */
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

/**
 * Returns the fields in which `line` differs from `previousLine`. If one field of a discount differs, such as
 * its amount, returns all fields of this discount.
 */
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

/**
 * Whether the org has saved the policy line as it was sent. A deleted line counts as saved if the org no
 * longer has it.
 */
export const isSavedIn = (orgLines: Line[], line: Line): boolean =>
  isDeleted(line)
    ? !orgLines.some(({ Id }) => Id === line.Id)
    : orgLines.some((orgLine) => isSameLine(orgLine, line));

/**
 * Returns the superfluous lines in `createdLines`, which the org has created because the browser has sent
 * `sentLines` more than once.
 */
export const duplicatesOf = (sentLines: Line[], createdLines: Line[]): Line[] =>
  createdLines.filter(
    (line) =>
      sentLines.some((sentLine) => isSameLine(sentLine, line)) &&
      createdLines.find((other) => isSameLine(other, line)) !== line,
  );

export const hasSameProductAndDistributor = (line: Line, other: Line) =>
  line.idProducto === other.idProducto && line.idDistribuidor === other.idDistribuidor;

/**
 * Returns the rows of the policy table: the first line for each product of each distributor. Further lines
 * for the same product and distributor are offers, which would replace the first line.
 */
export function rowsOf(lines: Line[]): Line[] {
  const rows = new Map<string, Line>();
  for (const line of lines.filter((candidate) => !isDeleted(candidate))) {
    const key = `${line.idProducto} ${line.idDistribuidor}`;
    if (!rows.has(key)) rows.set(key, line);
  }
  return [...rows.values()];
}

/**
 * Returns the line that is under negotiation for a row of the policy table: the last one in `lines` that is
 * for the same product and distributor and neither approved nor deleted. If there is none, returns the row
 * itself.
 */
export const negotiatedLineOf = (lines: Line[], row: Line): Line =>
  lines.findLast(
    (line) =>
      hasSameProductAndDistributor(line, row) &&
      line.estado !== PolicyState.Approved &&
      !isDeleted(line),
  ) ?? row;

/**
 * Returns all open offers for a row of the policy table, including those of colleagues, because several users
 * may negotiate the same product.
 */
export function offersOn(lines: Line[], row: Line): Line[] {
  const negotiatedLine = negotiatedLineOf(lines, row);
  const openStates: string[] = [PolicyState.New, PolicyState.Pending];
  return lines.filter(
    (line) =>
      line !== row &&
      hasSameProductAndDistributor(line, row) &&
      (line === negotiatedLine || openStates.includes(line.estado)),
  );
}

/**
 * Returns the policy line with which an offer is compared: the previous version of the same line or, if there
 * is none, the line that the point of sale already has for the same product.
 */
export const counterpartOf = (lines: Line[], offer: Line): Line | undefined =>
  (offer.Id ? lines.findLast(({ Id }) => Id === offer.Id) : undefined) ??
  lines.findLast((line) => hasSameProductAndDistributor(line, offer)) ??
  lines.findLast(({ idProducto }) => idProducto === offer.idProducto);

/**
 * Adds an offer to the policy lines. The offer is for the same product as `line` and replaces it. If `line`
 * is already approved, it stays, and the offer becomes a further line.
 */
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
 * Adds a new policy line. If the user has deleted a line for the same product and distributor without saving,
 * restores the deleted line instead. If there are several deleted lines, restores the approved one.
 * `orgLines` are the lines as they are stored in the org.
 */
export function withAdded(lines: Line[], newLine: Line, orgLines: Line[]): Line[] {
  const orgLineOf = ({ Id }: Line) => orgLines.find((line) => Id && line.Id === Id);
  const deletedLines = lines.filter(
    (line) => isDeleted(line) && hasSameProductAndDistributor(line, newLine),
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

/**
 * States in which the user can't change a policy line: it is approved, obsolete, or waiting for somebody
 * else, such as an approver.
 */
const readOnlyStates: (string | null)[] = [
  PolicyState.Approved,
  PolicyState.Pending,
  PolicyState.InProgress,
  PolicyState.Obsolete,
];

/**
 * Whether the user can move the policy line to another distributor. Lines that are approved or waiting for
 * approval can't be moved.
 */
export const mayChangeDistributor = ({ estado }: Line) => !readOnlyStates.includes(estado);

/**
 * Moves a policy line to another distributor. If that distributor already has a line under negotiation for
 * the same product, changes nothing. With two such lines, the table would show only one of them, although
 * both would be sent to the org.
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

/**
 * Returns the policy lines that a save has to send to the org: those that the user can negotiate, and deleted
 * ones that the org still has.
 */
export const linesToSave = (lines: Line[]) =>
  lines.filter(
    (line) => line.estado && !readOnlyStates.includes(line.estado) && (line.Id || !isDeleted(line)),
  );

/**
 * Returns the policy lines to send with a request for approval. New lines are replaced by copies in the state
 * "pending".
 */
export const linesToRequest = (lines: Line[]): Line[] =>
  linesToSave(lines).map((line) =>
    line.estado === PolicyState.New ? { ...line, estado: PolicyState.Pending } : line,
  );
