import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/** Returns the points of sale for which the user has neither planned nor made a visit. */
export const visitasPdv: ApexRoute = ({ org, query }) => {
  const visited = new Set(
    rowsBy(org, 'Event', 'OwnerId', query.get('idUser'))
      .filter((visit) => visit['Velmo_fld_estado__c'] !== '4')
      .map((visit) => visit['Velmo_fld_cuenta__c']),
  );
  const [outletType] = rowsBy(org, 'RecordType', 'DeveloperName', 'KX_rt_pdv');
  return rowsBy(org, 'Account', 'RecordTypeId', outletType['Id'])
    .filter(({ Id }) => !visited.has(Id))
    .map(({ Id }) => ({ Id }));
};
