import { Injectable } from '@angular/core';
import { ActivityLongText } from '../../models/visit-outcome';
import { soqlText } from '../utils/soql-text';
import { VisitRecordStore } from './visit-record-store';

@Injectable({ providedIn: 'root' })
export class ActivityLongTextDataService extends VisitRecordStore<ActivityLongText> {
  readonly apiName = 'Otros_temas_a_tratar_visita__c';
  protected readonly type = ActivityLongText;
  protected readonly label = 'Otros temas a tratar';

  readonly setActivityLongTexts = this.set;
  readonly createActivityLongTextObject = this.create;

  /** Returns the text "Otros temas a tratar" of a visit. A visit has at most one such text. */
  getActivityLongTextByEventId(eventId: string): ActivityLongText | undefined {
    return this.ofVisit(eventId)[0];
  }

  /**
   * Fetches the text "Otros temas a tratar" of a visit from the org. Call this if the in-memory store has
   * none, because a colleague may have written the text since the sign-in.
   */
  async fetchForVisit(eventId: string): Promise<ActivityLongText | undefined> {
    const fields = ActivityLongText.fieldNames.join(', ');
    const rows = await this.http.getAll(
      `SELECT ${fields} FROM ${this.apiName} WHERE Name = ${soqlText(eventId)} LIMIT 1`,
    );
    this.append(rows);
    return this.getActivityLongTextByEventId(eventId);
  }
}
