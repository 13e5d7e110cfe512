import { reportFileOf } from '../documents';
import type { Org } from '../org';
import type { Row } from '../records';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';

const success = (mensajeRespuesta = '') => ({ codigoRespuesta: '200', mensajeRespuesta });
const noReport = { codigoRespuesta: '404', mensajeRespuesta: 'La visita no tiene informe' };

/**
 * Returns the visit with the given ID, or undefined if the visit has no report. A visit has a report after
 * its checklist or feedback was saved, or after the visit was closed.
 */
function visitWithReport(org: Org, id: string | null): Row | undefined {
  const visit = rowOf(org, 'Event', id);
  const hasReport =
    visit?.['Velmo_fld_estado__c'] === '3' ||
    rowsBy(org, 'Velmo_obj_complementarioVisitas__c', 'Name', id).length;
  return hasReport ? visit : undefined;
}

const ownerEmail = (org: Org, visit: Row) => rowOf(org, 'User', visit['OwnerId'])?.['Email'];

/** Simulates an e-mail with the report of a visit. Tests find the e-mail in the records of `EmailMessage`. */
function mailReport(org: Org, visit: Row | undefined, addresses: unknown[]): string {
  if (!visit) return JSON.stringify(noReport);
  const recipients = addresses.filter(Boolean);
  if (!recipients.length)
    return JSON.stringify({ codigoRespuesta: '500', mensajeRespuesta: 'No se ha podido enviar' });
  const type = org.records.typeOrThrow('EmailMessage');
  const ToAddress = recipients.join('; ');
  org.records.put(type, { Id: org.records.newId(type), RelatedToId: visit['Id'], ToAddress });
  return JSON.stringify(success('El informe se ha enviado'));
}

/** Returns the ID of the file with a visit's report. The response is encoded as JSON twice. */
export const viewPDFVisita: ApexRoute = ({ org, query }) => {
  const visit = visitWithReport(org, query.get('idVisita'));
  return JSON.stringify(
    visit
      ? { respuesta: success(), id: reportFileOf(visit), name: 'informe.pdf', file: '' }
      : { respuesta: noReport },
  );
};

/** E-mails the report of a visit to the visit's owner. The response is encoded as JSON twice. */
export const sendEmailToOwnerServ: ApexRoute = ({ org, query }) => {
  const visit = visitWithReport(org, query.get('idVisita'));
  return mailReport(org, visit, [visit && ownerEmail(org, visit)]);
};

/**
 * Returns the email addresses of the distributor and of the visit's owner, in this order. The response is
 * encoded as JSON twice.
 */
export const getEmailPDFVisitas: ApexRoute = ({ org, query }) => {
  const visit = visitWithReport(org, query.get('idVisita'));
  if (!visit) return JSON.stringify({ respuesta: noReport });
  const distributor = rowOf(org, 'Account', visit['Velmo_fld_distribuidor__c']);
  const emailLst = [distributor?.['KX_fld_emailDistribuidor__c'], ownerEmail(org, visit)].map(
    (email) => ({ email: email ?? '' }),
  );
  return JSON.stringify({ respuesta: success(), emailLst });
};

/**
 * E-mails the report of a visit. `emailString` consists of the ID of the visit and the recipients' addresses,
 * separated by ";". The response is encoded as JSON twice.
 */
export const sendEmailServ: ApexRoute = ({ org, query }) => {
  const [id, ...addresses] = (query.get('emailString') ?? '').split(';');
  return mailReport(
    org,
    visitWithReport(org, id),
    addresses.map((address) => address.trim()),
  );
};
