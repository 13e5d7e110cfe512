import { PolicyStart, PoliticaComercialSF } from '../../models/policy';
import { DiscountUnit, setAmount } from './discounts';

type Line = PoliticaComercialSF;
const { EurosPerLitre } = DiscountUnit;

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

export const isSameOffer = (line: Line, other: Line) =>
  offered.every((name) => String(line[name] ?? '') === String(other[name] ?? ''));

/** Offers that only repeat one before them, in a state in which they can be sent. */
export const twinsOf = (lines: Line[]): Line[] => {
  const offers = lines.filter(
    ({ estado }) => estado === PolicyState.New || estado === PolicyState.Pending,
  );
  return offers.filter(
    (line) =>
      offers.find((other) => other.estado === line.estado && isSameOffer(other, line)) !== line,
  );
};

/** For each product of a distributor its first line. The others are about to replace it. */
export function rowsOf(lines: Line[]): Line[] {
  const rows = new Map<string, Line>();
  for (const line of lines.filter((one) => !isDeleted(one))) {
    const key = `${line.idProducto} ${line.idDistribuidor}`;
    if (!rows.has(key)) rows.set(key, line);
  }
  return [...rows.values()];
}

/** What is being negotiated in place of a row: its latest line that is not approved. Else the row itself. */
export const negotiatedOf = (lines: Line[], row: Line): Line =>
  lines.findLast(
    (line) =>
      line.codigoProducto === row.codigoProducto &&
      line.idDistribuidor === row.idDistribuidor &&
      line.estado !== PolicyState.Approved &&
      !isDeleted(line),
  ) ?? row;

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
  if (line.estado === PolicyState.Approved) return [...lines, renegotiated(offer)];
  if (!offer.estado || offer.estado === PolicyState.Rejected) offer.estado = PolicyState.New;
  return lines.map((one) => (one === line ? offer : one));
}

export const withDeleted = (lines: Line[], line: Line): Line[] =>
  lines.map((one) => (one === line ? { ...one, estado: PolicyState.Deleted } : one));

/**
 * Gives another distributor to a row. What is negotiated in its place stays with the one who was asked. Where the
 * other has such a line already, nothing changes: one of the two would be out of sight, and be sent.
 */
export function withDistributor(lines: Line[], row: Line, distributor: string): Line[] {
  const isApproved = ({ estado }: Line) => estado === PolicyState.Approved;
  const isTaken = lines.some(
    (line) =>
      line.idProducto === row.idProducto &&
      line.idDistribuidor === distributor &&
      isApproved(line) === isApproved(row) &&
      !isDeleted(line),
  );
  if (isTaken) return lines;
  const changed = { ...row, idDistribuidor: distributor, nombreDistribuidor: distributor };
  return lines.map((line) => (line === row ? changed : line));
}

/** Only what was offered goes into the new line, in the unit in which it was. */
function renegotiated(offer: Line): Line {
  const { periodoRappel, mesInicioRappel, mesInicioBonificacion } = offer;
  const { unidadesBonificacion, unidadesRappel, bonificacion, rappel } = offer;
  const line = Object.assign(offer, new PolicyStart(), {
    periodoRappel,
    mesInicioRappel,
    mesInicioBonificacion,
  });
  setAmount(line, 'bonificacion', unidadesBonificacion || EurosPerLitre, bonificacion);
  setAmount(line, 'rappel', unidadesRappel || EurosPerLitre, rappel);
  return line;
}

const notSent: (string | null)[] = [
  null,
  PolicyState.Approved,
  PolicyState.Pending,
  PolicyState.InProgress,
  PolicyState.Obsolete,
];

/** What is saved: all that is under negotiation, and what was deleted. Of a new line that was, the org never hears. */
export const linesToSave = (lines: Line[]) =>
  lines.filter((line) => !notSent.includes(line.estado) && (line.Id || !isDeleted(line)));

/** The same as copies, in which new lines wait for the approval. */
export const linesToRequest = (lines: Line[]): Line[] =>
  linesToSave(lines).map((line) =>
    line.estado === PolicyState.New ? { ...line, estado: PolicyState.Pending } : line,
  );
