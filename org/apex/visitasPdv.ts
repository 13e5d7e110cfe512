import type { ApexRoute } from './route';
import { rowsBy } from './rows';

/** Returns the points of sale that the user has not visited yet. Only closed visits count. */
export const visitasPdv: ApexRoute = ({ org, query }) => {
  const visited = new Set(
    rowsBy(org, 'Event', 'OwnerId', query.get('idUser'))
      .filter((visit) => visit['Velmo_fld_estado__c'] === '3')
      .map((visit) => visit['Velmo_fld_cuenta__c']),
  );
  const [outletType] = rowsBy(org, 'RecordType', 'DeveloperName', 'KX_rt_pdv');
  return rowsBy(org, 'Account', 'RecordTypeId', outletType['Id'])
    .filter(({ Id }) => !visited.has(Id))
    .map(({ Id }) => ({ Id }));
};
