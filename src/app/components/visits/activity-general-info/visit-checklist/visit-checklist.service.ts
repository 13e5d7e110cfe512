import { Injectable } from '@angular/core';
import type { Event } from '../../../../models/event';
import { VisitFormService, type OrgForm } from '../../../../services/visits/visit-form.service';
import { checklistKeys, isAnswer, type ChecklistAnswers } from './checklists';

/**
 * Loads and saves the answers to meeting checklists. There are two checklists, for different types of
 * meetings. The org stores the answers to both in one record for each visit.
 */
@Injectable({ providedIn: 'root' })
export class VisitChecklistService extends VisitFormService<ChecklistAnswers> {
  protected readonly label = 'Puntos de la reunión';
  protected readonly loadRoute = 'getCompVisita?idVisita=';
  protected readonly saveRoute = 'postCheck';

  protected parseResponse(response: object): OrgForm<ChecklistAnswers> {
    const { idVisita, ...answers } = response as ChecklistAnswers & { idVisita?: string | null };
    return { answers, isSaved: !!idVisita };
  }

  /**
   * Returns the body of the request that saves a checklist. Answers are converted to texts such as "true",
   * "null" or "undefined", because the org's service expects texts.
   */
  protected bodyOf({ Id }: Event, answers: Partial<ChecklistAnswers>): object {
    const values = checklistKeys.map((key) => [
      key,
      isAnswer(key) ? String(answers[key]) : answers[key],
    ]);
    return { idVisita: Id, ...Object.fromEntries(values) };
  }
}
