import type { PoliticaComercialSF } from '../../../../models/policy';
import { isDeleted, isSameOffer, PolicyState } from '../../../../services/policy/policy-lines';
import type { NegotiatedPolicy } from './negotiated-policies';

type Line = PoliticaComercialSF;

/**
 * The lines that the org has now, with the user's changes over them. It may have made his new lines without
 * being able to say so: they get their ids, and are not made again. Where it has gone on with a line itself,
 * as by approving it, that holds, and his change is overtaken.
 */
export function withUnsaved(
  now: Line[],
  { held, lines }: Pick<NegotiatedPolicy, 'held' | 'lines'>,
): { lines: Line[]; isOvertaken: boolean } {
  const before = new Map(held.map((line) => [line.Id, line.estado]));
  const changed = new Map<Line, Line>();
  const added: Line[] = [];
  let isOvertaken = false;
  for (const own of lines.filter((line) => !held.includes(line))) {
    const line = now.find((one) =>
      own.Id ? own.Id === one.Id : !before.has(one.Id) && isOfferLike(own, one),
    );
    if (line) {
      const { Id, estado } = line;
      const isSame = isSameOffer(own, line);
      const isOpen = [own.estado, before.get(Id) ?? PolicyState.New].includes(estado);
      if (isOpen) changed.set(line, isSame && own.estado === estado ? line : { ...own, Id });
      else isOvertaken ||= !isSame || isDeleted(own);
    } else if (!isDeleted(own)) {
      if (own.Id) isOvertaken = true;
      else added.push(own);
    }
  }
  return { lines: [...now.map((line) => changed.get(line) ?? line), ...added], isOvertaken };
}

const isOfferLike = (own: Line, line: Line) =>
  line.idProducto === own.idProducto &&
  line.idDistribuidor === own.idDistribuidor &&
  line.estado !== PolicyState.Approved;
