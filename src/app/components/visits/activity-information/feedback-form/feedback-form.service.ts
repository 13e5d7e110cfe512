import { Injectable } from '@angular/core';
import type { Event } from '../../../../models/event';
import { VisitFormService, type OrgForm } from '../../../../services/visits/visit-form.service';
import { isValidScore, scoreNames, requestNames } from './feedback-questions';

/**
 * Answers in the feedback form: scores, the evidence for each score, and free texts. The keys are the names
 * of the fields in the org's response.
 */
type Feedback = Record<string, string>;

interface FeedbackResponse {
  guardadoCheckOk: boolean;
  complementVisita: Record<string, string | null> | null;
}

/**
 * Loads and saves the user's feedback about a distributor's representative whom they have accompanied for a
 * day.
 */
@Injectable({ providedIn: 'root' })
export class FeedbackFormService extends VisitFormService<Feedback> {
  protected readonly label = 'Valoración del comercial';
  protected readonly loadRoute = 'getDistribuidora?visita=';
  protected readonly saveRoute = 'postFeedback';
  protected override readonly repeatedFields: (keyof Event)[] = [
    'OwnerId',
    'StartDateTime',
    'Velmo_fld_distribuidor__c',
    'Velmo_fld_preventa__c',
    'Velmo_fld_preventaSegunGestor__c',
  ];

  override validationErrorOf(answers: Partial<Feedback>): string | undefined {
    return scoreNames.every((name) => isValidScore(answers[name]))
      ? undefined
      : 'Por favor, revise todos los campos. La puntuación debe ser un número del 1 al 4';
  }

  protected bodyOf(visit: Event, answers: Partial<Feedback>): object {
    return {
      idVisita: visit.Id,
      gestorComercial: visit.OwnerId,
      distribuidor: visit.Velmo_fld_distribuidor__c,
      comercialDistrib: visit.Velmo_fld_preventa__c,
      fecha: visit.StartDateTime,
      comercialDistribuidorTexto: visit.Velmo_fld_preventaSegunGestor__c,
      ...Object.fromEntries(
        requestNames.map(([name, requestName]) => [requestName, answers[name]]),
      ),
    };
  }

  protected parseResponse(response: object): OrgForm<Feedback> {
    const { guardadoCheckOk, complementVisita } = response as FeedbackResponse;
    const isSaved = guardadoCheckOk === true;
    const savedFields = Object.entries((isSaved && complementVisita) || {});
    return { answers: Object.fromEntries(savedFields.filter(isFilled)), isSaved };
  }
}

const isFilled = (field: [string, string | null]): field is [string, string] => field[1] !== null;
