import { OrgError } from './errors';
import type { Row } from './records';

/**
 * Rule that the org applies when a record is saved, after checking the types of the values. A rule can reject
 * contradictory values, or set fields that depend on others.
 */
type Rule = (write: Write) => void;

interface Write {
  /** Complete record, as it will be stored. */
  row: Row;
  /** Fields that the client has sent. */
  body: Row;
  recordType?: Row;
}

export const rules: Record<string, Rule[]> = {
  Event: [refuseEndBeforeStart, keepDayOfStart],
  Velmo_obj_alertas__c: [closeAnswered, offerButtons],
};

const refuse = (message: string, ...fields: string[]) => {
  throw new OrgError(400, 'FIELD_INTEGRITY_EXCEPTION', message, fields);
};

function refuseEndBeforeStart({ row }: Write): void {
  const [start, end] = [row['StartDateTime'], row['EndDateTime']];
  if (start && end && end < start) refuse('End date cannot be before start date');
}

const dayInMadrid = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Madrid' });

/** Sets the day of a visit from its start time. Rejects a day that contradicts the start time. */
function keepDayOfStart({ row, body }: Write): void {
  const start = row['StartDateTime'] as string;
  if (!start) return;
  const days = [start.slice(0, 10), dayInMadrid.format(new Date(start))];
  const requestedDay = Object.entries(body).find(
    ([name]) => name.toLowerCase() === 'activitydate',
  )?.[1];
  if (!requestedDay) row['ActivityDate'] = days[1];
  else if (!days.includes(row['ActivityDate'] as string))
    refuse('ActivityDate and StartDateTime must be on the same day');
}

/**
 * Codes of answers to alerts about the opening of a new bar, such as "in negotiation", after which the user
 * still has work to do.
 */
const unfinishedAnswers = ['17', '18', '19', '21'];

/**
 * Deactivates an alert when the user answers it. An alert about the opening of a new bar stays active if the
 * answer says that the user is still working on it.
 */
function closeAnswered({ row, body, recordType }: Write): void {
  const answer = body['Velmo_fld_seleccionarRespuesta__c'];
  const isUnfinished =
    recordType?.['DeveloperName'] === 'Velmo_rt_aperturas' &&
    unfinishedAnswers.includes(String(answer));
  if (answer && !isUnfinished) row['Velmo_fld_alertaActiva__c'] = false;
}

/**
 * Sets what the sales manager can do with a barrel opportunity that a promoter reports: plan a visit, or mark
 * it as reviewed.
 */
function offerButtons({ row, body }: Write): void {
  if (body['Velmo_fld_tipo__c'] !== '60') return;
  row['Velmo_fld_generaVisita__c'] = true;
  row['Velmo_fld_cerrarAlerta__c'] = true;
}
