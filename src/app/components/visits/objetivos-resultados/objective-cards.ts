import type { Objetivo, Resultado } from '../../../models/objectives';
import type { PicklistEntry } from '../../../models/picklist';
import { labelOrValue } from '../../../services/utils/picklists';

export interface ObjectiveCard {
  objetivo: Objetivo;
  label: string;
  hasResults: boolean;
}

/** Returns a card for each objective, sorted by label. Capital letters come before small letters. */
export const objectiveCards = (
  objetivos: Objetivo[],
  labels: PicklistEntry[],
  resultsOf: (objetivo: Objetivo) => Resultado[],
): ObjectiveCard[] =>
  objetivos
    .map((objetivo) => ({
      objetivo,
      label: labelOrValue(objetivo.Velmo_fld_objetivo__c, labels),
      hasResults: resultsOf(objetivo).length > 0,
    }))
    .sort((a, b) => (a.label < b.label ? -1 : Number(a.label > b.label)));

/** Shortens a comment that is too long for the card of an objective. */
export const comprimido = (comment: string) =>
  comment.length < 22 ? comment : `${comment.slice(0, 18)}...`;
