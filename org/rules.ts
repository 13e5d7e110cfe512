import { OrgError } from './errors';
import type { Row } from './records';

/**
 * What the org does by itself when a record is written, beside checking the kinds of its fields: it refuses what
 * contradicts itself, and fills what follows.
 */
type Rule = (write: Write) => void;

interface Write {
  /** As it is going to be kept. */
  row: Row;
  /** Only what was sent. */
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

/** A visit's day follows its start; a day that contradicts it is refused. */
function keepDayOfStart({ row, body }: Write): void {
  const start = row['StartDateTime'] as string;
  if (!start) return;
  const days = [start.slice(0, 10), dayInMadrid.format(new Date(start))];
  const given = Object.entries(body).find(([name]) => name.toLowerCase() === 'activitydate')?.[1];
  if (!given) row['ActivityDate'] = days[1];
  else if (!days.includes(row['ActivityDate'] as string))
    refuse('ActivityDate and StartDateTime must be on the same day');
}

/** These answers say that somebody is still at it. */
const unfinished = ['17', '18', '19', '21'];

/** An answer closes its alert, unless that is about a place that is still going to open. */
function closeAnswered({ row, body, recordType }: Write): void {
  const answer = body['Velmo_fld_seleccionarRespuesta__c'];
  const isUnfinished =
    recordType?.['DeveloperName'] === 'Velmo_rt_aperturas' && unfinished.includes(String(answer));
  if (answer && !isUnfinished) row['Velmo_fld_alertaActiva__c'] = false;
}
