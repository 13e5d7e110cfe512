import type { PoliticaComercialSF } from '../../../../models/policy';
import {
  changesIn,
  hasSameProductAndDistributor,
  isDeleted,
  isSameLine,
  isSameOffer,
  PolicyState,
} from '../../../../services/programme/policy/policy-lines';
import type { PolicyDraft } from './policy-drafts';

type Line = PoliticaComercialSF;

/** Whether the policy has unsaved changes. A new line that the user has deleted again doesn't count. */
export const isUnsaved = ({ originalLines = [], lines = [] }: Partial<PolicyDraft>): boolean =>
  lines.some((line) => !originalLines.includes(line) && !!(line.Id || !isDeleted(line)));

/**
 * Applies the user's unsaved changes to the org's current policy lines. If the org has already created a new
 * line, but the response was lost, the line gets its ID from the org, so that it isn't created twice.
 * Discards changes to lines that were deleted, sent for approval or approved in the org after the user had
 * downloaded them. `hasConflict` is true if the user loses a change because of that.
 */
export function mergeUnsavedLines(
  orgLines: Line[],
  {
    originalLines,
    lines,
    sentLines = [],
  }: Pick<PolicyDraft, 'originalLines' | 'lines' | 'sentLines'>,
): { lines: Line[]; hasConflict: boolean } {
  const originalsById = new Map(originalLines.map((line) => [line.Id, line]));
  const mergedLines = new Map<Line, Line>();
  const addedLines: Line[] = [];
  let hasConflict = false;
  /**
   * Whether the line is new in the org because the user has sent it, although the response was lost. Other
   * new lines come from colleagues.
   */
  const isFromLostSave = (line: Line) =>
    !originalsById.has(line.Id) && sentLines.some((one) => isSameLine(one, line));
  for (const userLine of lines.filter((line) => !originalLines.includes(line))) {
    const line = orgLines.find((orgLine) =>
      userLine.Id
        ? userLine.Id === orgLine.Id
        : isFromLostSave(orgLine) && hasSameProductAndDistributor(userLine, orgLine),
    );
    if (line) {
      const { Id, estado } = line;
      const original = originalsById.get(Id);
      const expectedState = original ? original.estado : PolicyState.New;
      const isOpen = [userLine.estado, expectedState].includes(estado);
      const merged = original ? { ...line, ...changesIn(userLine, original) } : { ...userLine, Id };
      if (isOpen) mergedLines.set(line, isSameLine(merged, line) ? line : merged);
      else hasConflict ||= !isSameOffer(merged, line) || isDeleted(userLine);
    } else if (!isDeleted(userLine)) {
      if (userLine.Id) hasConflict = true;
      else addedLines.push(userLine);
    }
  }
  return {
    lines: [...orgLines.map((line) => mergedLines.get(line) ?? line), ...addedLines],
    hasConflict,
  };
}
