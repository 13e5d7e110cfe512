import type { PoliticaComercialSF } from '../../../../models/policy';
import {
  changesIn,
  isDeleted,
  isSameLine,
  isSameOffer,
  PolicyState,
} from '../../../../services/programme/policy/policy-lines';
import type { PolicyDraft } from './policy-drafts';

type Line = PoliticaComercialSF;

/** Whether there are changes to send. A new line that was deleted again doesn't count. */
export const isUnsaved = ({ held = [], lines = [] }: Partial<PolicyDraft>): boolean =>
  lines.some((line) => !held.includes(line) && !!(line.Id || !isDeleted(line)));

/**
 * Applies the user's changes to the lines that the org has now. A new line whose response was lost gets the
 * org's ID, so that it isn't created twice. If a line was approved or deleted in the org meanwhile, the org's
 * version wins. `hasConflict` is true if the user has lost a change by that.
 */
export function mergeUnsavedLines(
  now: Line[],
  { held, lines, sent = [] }: Pick<PolicyDraft, 'held' | 'lines' | 'sent'>,
): { lines: Line[]; hasConflict: boolean } {
  const before = new Map(held.map((line) => [line.Id, line]));
  const changed = new Map<Line, Line>();
  const added: Line[] = [];
  let hasConflict = false;
  /** Whether a save with a lost response has created the line. Other new lines are from colleagues. */
  const isFromLostSave = (line: Line) =>
    !before.has(line.Id) && sent.some((one) => isSameLine(one, line));
  for (const own of lines.filter((line) => !held.includes(line))) {
    const line = now.find((one) =>
      own.Id ? own.Id === one.Id : isFromLostSave(one) && hasSameProductAndDistributor(own, one),
    );
    if (line) {
      const { Id, estado } = line;
      const read = before.get(Id);
      const isOpen = [own.estado, read?.estado ?? PolicyState.New].includes(estado);
      const merged = read ? { ...line, ...changesIn(own, read) } : { ...own, Id };
      if (isOpen) changed.set(line, isSameLine(merged, line) ? line : merged);
      else hasConflict ||= !isSameOffer(merged, line) || isDeleted(own);
    } else if (!isDeleted(own)) {
      if (own.Id) hasConflict = true;
      else added.push(own);
    }
  }
  return { lines: [...now.map((line) => changed.get(line) ?? line), ...added], hasConflict };
}

const hasSameProductAndDistributor = (own: Line, line: Line) =>
  line.idProducto === own.idProducto && line.idDistribuidor === own.idDistribuidor;
