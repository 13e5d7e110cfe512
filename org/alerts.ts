import type { Row } from './records';

/** These answers say that somebody is still at it. */
const unfinished = ['17', '18', '19', '21'];

/** An answer closes its alert, unless that is about a place that is still going to open. */
export function closeAnswered(alert: Row, body: Row, recordType: Row | undefined): void {
  const answer = body['Velmo_fld_seleccionarRespuesta__c'];
  const isUnfinished =
    recordType?.['DeveloperName'] === 'Velmo_rt_aperturas' && unfinished.includes(String(answer));
  if (answer && !isUnfinished) alert['Velmo_fld_alertaActiva__c'] = false;
}
