import { OrgError } from './errors';
import type { Row } from './records';

/**
 * Rule that the org applies when a record is written, after checking the types of its fields. It rejects
 * contradictions or sets dependent fields.
 */
type Rule = (write: Write) => void;

interface Write {
  /** Record as it will be stored. */
  row: Row;
  /** Fields in the request. */
  body: Row;
  recordType?: Row;
}

export const rules: Record<string, Rule[]> = {
  Event: [refuseEndBeforeStart, keepDayOfStart],
  Velmo_obj_alertas__c: [closeAnswered],
};

const refuse = (message: string, ...fields: string[]) => {
  throw new OrgError(400, 'FIELD_INTEGRITY_EXCEPTION', message, fields);
};

function refuseEndBeforeStart({ row }: Write): void {
  const [start, end] = [row['StartDateTime'], row['EndDateTime']];
  if (start && end && end < start) refuse('End date cannot be before start date');
}

const dayInMadrid = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Madrid' });

/** Sets the day of a visit from its start. Rejects a day that contradicts the start. */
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

/** Codes of answers that mean that work on the opening of a new bar continues. */
const unfinishedAnswers = ['17', '18', '19', '21'];

/** Closes an alert when it is answered. An alert about a new bar stays open while work on it continues. */
function closeAnswered({ row, body, recordType }: Write): void {
  const answer = body['Velmo_fld_seleccionarRespuesta__c'];
  const isUnfinished =
    recordType?.['DeveloperName'] === 'Velmo_rt_aperturas' &&
    unfinishedAnswers.includes(String(answer));
  if (answer && !isUnfinished) row['Velmo_fld_alertaActiva__c'] = false;
}
