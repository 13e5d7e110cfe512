import { Injectable } from '@angular/core';
import type { Event } from '../../../../models/event';
import { VisitFormService, type HeldForm } from '../../../../services/visits/visit-form.service';
import { checklistKeys, isAnswer, type ChecklistAnswers } from './checklists';

/** What was answered in the meetings with distributors. The org keeps both lists of a visit together. */
@Injectable({ providedIn: 'root' })
export class VisitChecklistService extends VisitFormService<ChecklistAnswers> {
  protected readonly label = 'Puntos de la reunión';
  protected readonly loadRoute = 'getCompVisita?idVisita=';
  protected readonly saveRoute = 'postCheck';

  protected read(answer: object): HeldForm<ChecklistAnswers> {
    const { idVisita, ...answers } = answer as ChecklistAnswers & { idVisita?: string | null };
    return { answers, isSaved: !!idVisita };
  }

  /** The org takes answers as texts, "null" and "undefined" too. */
  protected bodyOf({ Id }: Event, answers: Partial<ChecklistAnswers>): object {
    const values = checklistKeys.map((key) => [
      key,
      isAnswer(key) ? String(answers[key]) : answers[key],
    ]);
    return { idVisita: Id, ...Object.fromEntries(values) };
  }
}
