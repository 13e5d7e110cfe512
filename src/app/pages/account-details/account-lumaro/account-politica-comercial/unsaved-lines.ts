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
  const shown = [...now];
  let isOvertaken = false;
  for (const own of lines.filter((line) => !held.includes(line))) {
    const at = now.findIndex((line) =>
      own.Id ? own.Id === line.Id : !before.has(line.Id) && isOfferLike(own, line),
    );
    if (at < 0) {
      if (isDeleted(own)) continue;
      if (own.Id) isOvertaken = true;
      else shown.push(own);
      continue;
    }
    const { Id, estado } = now[at];
    const isSame = isSameOffer(own, now[at]);
    const isOpen = [own.estado, before.get(Id) ?? PolicyState.New].includes(estado);
    if (isOpen) shown[at] = isSame && own.estado === estado ? now[at] : { ...own, Id };
    else isOvertaken ||= !isSame || isDeleted(own);
  }
  return { lines: shown, isOvertaken };
}

const isOfferLike = (own: Line, line: Line) =>
  line.idProducto === own.idProducto &&
  line.idDistribuidor === own.idDistribuidor &&
  line.estado !== PolicyState.Approved;
