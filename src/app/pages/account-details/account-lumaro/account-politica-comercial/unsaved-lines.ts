import type { PoliticaComercialSF } from '../../../../models/policy';
import { isSameOffer, PolicyState } from '../../../../services/policy/policy-lines';
import type { NegotiatedPolicy } from './negotiated-policies';

type Line = PoliticaComercialSF;

/**
 * The lines that the org has now, with the user's changes over them. It may have made his new lines without
 * being able to say so: they get their ids, and are not made again. Where it has gone on with a line itself,
 * as by approving it, that holds.
 */
export function withUnsaved(
  now: Line[],
  { held = now, lines = now }: Partial<NegotiatedPolicy>,
): Line[] {
  if (now === held) return lines;
  const before = new Map(held.map((line) => [line.Id, line]));
  const changed = lines.filter((line) => !held.includes(line));
  const ownOf = (line: Line) =>
    changed.findLast((own) =>
      own.Id ? own.Id === line.Id : !before.has(line.Id) && isOfferLike(own, line),
    );

  const known = now.map((line) => {
    const own = ownOf(line);
    if (!own || (own.estado === line.estado && isSameOffer(own, line))) return line;
    const states = [own.estado, before.get(line.Id)?.estado ?? PolicyState.New];
    return states.includes(line.estado) ? { ...own, Id: line.Id } : line;
  });
  const made = now.map(ownOf);
  return [...known, ...changed.filter((line) => !line.Id && !made.includes(line))];
}

/** The org has gone on with a line that the user has changed, and in another way. */
export function isOvertaken(now: Line[], unsaved: Partial<NegotiatedPolicy>): boolean {
  const shown = withUnsaved(now, unsaved);
  return (unsaved.lines ?? []).some(
    (own) =>
      !unsaved.held?.includes(own) &&
      own.estado !== PolicyState.Deleted &&
      !shown.some((line) => isSameOffer(own, line)),
  );
}

const isOfferLike = (own: Line, line: Line) =>
  line.idProducto === own.idProducto &&
  line.idDistribuidor === own.idDistribuidor &&
  line.estado !== PolicyState.Approved;
