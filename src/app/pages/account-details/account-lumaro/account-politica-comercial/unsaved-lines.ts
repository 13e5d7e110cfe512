import type { PoliticaComercialSF } from '../../../../models/policy';
import {
  changesIn,
  isDeleted,
  isSameLine,
  isSameOffer,
  PolicyState,
} from '../../../../services/programme/policy/policy-lines';
import type { NegotiatedPolicy } from './negotiated-policies';

type Line = PoliticaComercialSF;

/** Of a new line that was deleted again, the org does not hear. */
export const isUnsaved = ({ held = [], lines = [] }: Partial<NegotiatedPolicy>): boolean =>
  lines.some((line) => !held.includes(line) && !!(line.Id || !isDeleted(line)));

/**
 * The lines that the org has now, with the user's changes over them, and nothing else of what he had read. It may have
 * made new lines that were sent without being able to say so: they get their ids, and are not made again. Where it has
 * gone on with a line itself, as by approving it, that holds, and his change is overtaken.
 */
export function withUnsaved(
  now: Line[],
  { held, lines, sent = [] }: Pick<NegotiatedPolicy, 'held' | 'lines' | 'sent'>,
): { lines: Line[]; isOvertaken: boolean } {
  const before = new Map(held.map((line) => [line.Id, line]));
  const changed = new Map<Line, Line>();
  const added: Line[] = [];
  let isOvertaken = false;
  /** A colleague may be negotiating the same: that is a line of its own. */
  const isMade = (line: Line) => !before.has(line.Id) && sent.some((one) => isSameLine(one, line));
  for (const own of lines.filter((line) => !held.includes(line))) {
    const line = now.find((one) =>
      own.Id ? own.Id === one.Id : isMade(one) && isOfferLike(own, one),
    );
    if (line) {
      const { Id, estado } = line;
      const read = before.get(Id);
      const isOpen = [own.estado, read?.estado ?? PolicyState.New].includes(estado);
      const merged = read ? { ...line, ...changesIn(own, read) } : { ...own, Id };
      if (isOpen) changed.set(line, isSameLine(merged, line) ? line : merged);
      else isOvertaken ||= !isSameOffer(merged, line) || isDeleted(own);
    } else if (!isDeleted(own)) {
      if (own.Id) isOvertaken = true;
      else added.push(own);
    }
  }
  return { lines: [...now.map((line) => changed.get(line) ?? line), ...added], isOvertaken };
}

const isOfferLike = (own: Line, line: Line) =>
  line.idProducto === own.idProducto && line.idDistribuidor === own.idDistribuidor;
