import { Injectable } from '@angular/core';
import type { Event } from '../../../../models/event';
import { VisitFormService, type OrgForm } from '../../../../services/visits/visit-form.service';
import { checklistKeys, isAnswer, type ChecklistAnswers } from './checklists';

/** Answers to the checklists of meetings. The org stores both checklists of a visit in one record. */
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
   * Converts the answers to texts, including "null" and "undefined", because the org expects them like that.
   */
  protected bodyOf({ Id }: Event, answers: Partial<ChecklistAnswers>): object {
    const values = checklistKeys.map((key) => [
      key,
      isAnswer(key) ? String(answers[key]) : answers[key],
    ]);
    return { idVisita: Id, ...Object.fromEntries(values) };
  }
}
